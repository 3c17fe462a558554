import { Cancelled, type Failure } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { browserKind, ownAddress } from '@/kit/system'
import { t } from '@/kit/text'
import { getWeixinConfig, getWeixinSignature } from '@/community/api/weixin'
import { defaultShare, type ShareContent } from '../share/defaultShare'
import { jweixin, onBridgeReady, type Weixin } from './jweixin'

export type { Weixin } from './jweixin'

const jsApiList = [
  'updateAppMessageShareData',
  'updateTimelineShareData',
  'scanQRCode',
  'previewImage',
  'chooseImage',
  'uploadImage',
  'downloadImage',
  'getLocalImgData',
  'onMenuShareAppMessage',
]
const openTagList = ['wx-open-launch-app']

/** Also true in WeCom, whose browser has the same SDK. */
export function isWeixin(): boolean {
  return ['wechat', 'wecom'].includes(browserKind())
}

let configured: Promise<Weixin> | undefined

/**
 * Configures WeChat's SDK with the back-end's signature of this URL. Resolves with the SDK, or with undefined outside
 * WeChat and on failure.
 */
export async function configWeixin(usesSignature = false): Promise<Weixin | undefined> {
  if (!isWeixin()) return undefined
  try {
    return await (configured ??= configure(usesSignature))
  } catch {
    configured = undefined
    toast(t('failure.weixin'))
    return undefined
  }
}

async function configure(usesSignature: boolean): Promise<Weixin> {
  const [address = ''] = ownAddress().split('#')
  const signature = await (usesSignature ? getWeixinSignature : getWeixinConfig)(address)
  const weixin = await jweixin()
  weixin.config({ ...signature, jsApiList, openTagList })
  await new Promise<void>((resolve) => weixin.ready(resolve))
  return weixin
}

/** Sets what WeChat's share menu sends. */
export async function invokeShare({ title, desc, link, imgUrl }: ShareContent): Promise<void> {
  const weixin = await configWeixin()
  weixin?.updateAppMessageShareData({ title, desc, link, imgUrl })
  weixin?.updateTimelineShareData({ title, link, imgUrl })
}

export async function defaultWeixinShare(): Promise<void> {
  if (isWeixin()) await invokeShare(defaultShare())
}

/** Opens WeChat's picture picker. Resolves with local ids, which only its SDK can read and upload. */
export async function chooseImage(count: number): Promise<string[]> {
  const weixin = await configWeixin()
  return new Promise((resolve, reject) => {
    const fail = () => reject({ code: 0, message: t('picture.notChosen') } satisfies Failure)
    if (!weixin) return fail()
    weixin.chooseImage({
      count,
      success: ({ localIds }) => resolve(localIds),
      fail,
      cancel: () => reject(new Cancelled()),
    })
  })
}

/** Takes the back-end's `jsConfig` of an order; resolves once it is paid. */
export async function weChatPayment(jsConfig: object): Promise<void> {
  const bridge = await onBridgeReady()
  const outcome = await new Promise<string>((resolve) =>
    bridge.invoke('getBrandWCPayRequest', jsConfig, ({ err_msg }) => resolve(err_msg)),
  )
  if (outcome.endsWith(':cancel')) throw new Cancelled()
  if (!outcome.endsWith(':ok')) throw { code: 0, message: t('failure.payment') } satisfies Failure
}
