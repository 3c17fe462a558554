import { loadScript } from '@/kit/outsideScript'
import { weixinScript } from '@/community/core/appConfig'
import type { ShareContent } from '../share/defaultShare'

/** What WeChat's operations call back. */
interface Answers<Result = unknown> {
  success?: (result: Result) => void
  fail?: (reason: unknown) => void
  cancel?: () => void
}

interface WeixinJsConfig {
  appId: string
  nonceStr: string
  timestamp: string
  signature: string
  jsApiList: readonly string[]
  openTagList: readonly string[]
}

/** What pages use of WeChat's own interface. */
export interface Weixin {
  config(options: WeixinJsConfig): void
  ready(run: () => void): void
  error(run: (reason: unknown) => void): void
  updateAppMessageShareData(content: ShareContent & Answers): void
  updateTimelineShareData(content: Omit<ShareContent, 'desc'> & Answers): void
  chooseImage(options: { count: number } & Answers<{ localIds: string[] }>): void
  getLocalImgData(options: { localId: string } & Answers<{ localData: string }>): void
  uploadImage(options: { localId: string } & Answers<{ serverId: string }>): void
  previewImage(options: { current: string; urls: string[] }): void
  scanQRCode(
    options: { needResult: 0 | 1; scanType: ('qrCode' | 'barCode')[] } & Answers<{ resultStr?: string }>,
  ): void
}

interface WeixinBridge {
  invoke(operation: string, options: object, answer: (result: { err_msg: string }) => void): void
}

declare global {
  interface Window {
    jWeixin?: Weixin
    /** There only inside WeChat, some time after the page has started. */
    WeixinJSBridge?: WeixinBridge
  }
}

/** WeChat's interface, loaded on first use. */
export async function jweixin(): Promise<Weixin> {
  await loadScript(weixinScript)
  if (!window.jWeixin) throw new Error('The script brought no interface.')
  return window.jWeixin
}

export function onBridgeReady(): Promise<WeixinBridge> {
  return new Promise((resolve) => {
    const take = () => window.WeixinJSBridge && resolve(window.WeixinJSBridge)
    take()
    document.addEventListener('WeixinJSBridgeReady', take, { once: true })
  })
}
