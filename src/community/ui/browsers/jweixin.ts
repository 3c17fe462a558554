/*
 * Types the parts of WeChat's interfaces in use and gets hold of them in two ways. `jweixin` loads
 * a script and returns the global that it sets, while `onBridgeReady` waits for an object that
 * WeChat's browser provides itself. Neither configures the SDK: the caller still has to call
 * `config` and wait for `ready`.
 */
import { loadScript } from '@/kit/outsideScript'
import { weixinScript } from '@/community/core/appConfig'
import type { ShareContent } from '../share/defaultShare'

/** The callbacks of WeChat's SDK calls. */
interface Callbacks<Result = unknown> {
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

/** The part of WeChat's SDK that we use. */
export interface Weixin {
  config(options: WeixinJsConfig): void
  ready(run: () => void): void
  error(run: (reason: unknown) => void): void
  updateAppMessageShareData(content: ShareContent & Callbacks): void
  updateTimelineShareData(content: Omit<ShareContent, 'desc'> & Callbacks): void
  chooseImage(options: { count: number } & Callbacks<{ localIds: string[] }>): void
  getLocalImgData(options: { localId: string } & Callbacks<{ localData: string }>): void
  uploadImage(options: { localId: string } & Callbacks<{ serverId: string }>): void
  previewImage(options: { current: string; urls: string[] }): void
  scanQRCode(
    options: { needResult: 0 | 1; scanType: ('qrCode' | 'barCode')[] } & Callbacks<{ resultStr?: string }>,
  ): void
}

interface WeixinBridge {
  /**
   * `err_msg` joins the operation and its outcome with a colon, as in `getBrandWCPayRequest:ok`.
   */
  invoke(operation: string, options: object, answer: (result: { err_msg: string }) => void): void
}

declare global {
  interface Window {
    jWeixin?: Weixin
    /** WeChat's browser injects it some time after the page has loaded. */
    WeixinJSBridge?: WeixinBridge
  }
}

/** WeChat's SDK, loaded on first use. */
export async function jweixin(): Promise<Weixin> {
  await loadScript(weixinScript)
  // A script can load without setting the global; throwing here turns that into a rejection that
  // callers can handle.
  if (!window.jWeixin) throw new Error('The script brought no interface.')
  return window.jWeixin
}

/**
 * Stays pending as long as there is no bridge, and doesn't reject.
 */
export function onBridgeReady(): Promise<WeixinBridge> {
  return new Promise((resolve) => {
    const take = () => window.WeixinJSBridge && resolve(window.WeixinJSBridge)
    // Tries at once because the event may have fired before this call, in which case the listener
    // below would hear nothing. If both find the bridge, the second `resolve` has no effect.
    take()
    document.addEventListener('WeixinJSBridgeReady', take, { once: true })
  })
}
