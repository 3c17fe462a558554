import { t } from '@/kit/text'
import { configBaseUrl } from '@/community/core/appConfig'
import { useInit } from '@/community/store'
import { isWeixin } from '../browsers/weixin'
import pictureOfAlipay from './pictures/alipay.svg'
import pictureOfToken from './pictures/token.svg'
import pictureOfWallet from './pictures/wallet.svg'
import pictureOfWechat from './pictures/wechat.svg'

/** The order types that have their own label. */
const orderTypes = ['1', '2', '3', '4', '5', '6', '7']

const orderPictures: Record<string, string> = {
  1: 'zhichu.png',
  2: 'shouru.png',
  3: 'iconfontgouwu.png',
  5: 'tixian-copy.png',
  6: 'tuikuan.png',
  7: 'topupvip.png',
  8: 'activity.png',
  9: 'chongzhi.png',
  10: 'add-circle.png',
  11: 'tip.png',
  12: 'zhichu.png',
  13: 'tip.png',
  20: 'shouru.png',
  21: 'huidashouru.png',
  23: 'tuihui-wendaxuanshang.png',
  24: 'weiguanfeiyong.png',
  25: 'weiguanshouru.png',
  26: 'xuanshangwenti.png',
  30: 'file-read.png',
  33: 'shouru.png',
}

const paymentTypes = ['wechat', 'alipay', 'yue', 'virtual', 'apple_iap']

/** The label of a wallet order's type. */
export const ORDER_TYPE = (code: number | string): string =>
  t(`bill.${orderTypes.includes(String(code)) ? code : 'other'}`)

/** The picture of a bill's type, where it has one. */
export function ORDER_TYPE_IMAGE(code: number | string): string | undefined {
  const file = orderPictures[code]
  return file && `${configBaseUrl}public/frontend/wallet/type/${file}`
}

/** The label of a bill's payment channel. */
export const PAYMENT_TYPE = (channel: string): string | undefined =>
  paymentTypes.includes(channel) ? t(`payment.${channel}`) : undefined

export interface PayChannel {
  /** "yue" is the wallet's balance, "virtual" the community's token. */
  type: 'wechat' | 'alipay' | 'yue' | 'virtual'
  readonly value: string
  img: string
}

/** `value` is a getter, so that it follows the language. */
const channel = (type: PayChannel['type'], img: string): PayChannel => ({
  type,
  img,
  get value() {
    return t(`payment.with.${type}`)
  },
})

/** All channels, whether the site offers them or not. */
export const payChannels = {
  wechat: channel('wechat', pictureOfWechat),
  alipay: channel('alipay', pictureOfAlipay),
  yue: channel('yue', pictureOfWallet),
  virtual: channel('virtual', pictureOfToken),
}

function isAvailable(type: PayChannel['type']): boolean {
  const { user_pay, wallet_balance_pay } = useInit().config
  const hasAccount = (bus: string) => !user_pay.some((entry) => entry.bus === bus && !entry.status)
  if (type === 'wechat') return hasAccount('pay_weixin_appid')
  if (type === 'alipay') return hasAccount('alipay_app_id') && !isWeixin()
  return type !== 'yue' || wallet_balance_pay
}

const TOKEN_CASH = 2

/** Whether a channel can pay for an order of this scene and currency. */
function paysFor(type: PayChannel['type'], scene: number | undefined, kind: number): boolean {
  if (scene === 5) return type === 'wechat' || type === 'alipay'
  if (kind === TOKEN_CASH || scene === 3) return type === 'virtual'
  if (scene === 4) return type !== 'virtual'
  return scene !== 2 || type !== 'yue'
}

/** The channels that the cashier offers for an order's scene and currency. Without arguments, all available ones. */
export function PAYMENT_TYPE_LIST(scene?: number, kind = 1): PayChannel[] {
  return Object.values(payChannels).filter(({ type }) => isAvailable(type) && paysFor(type, scene, kind))
}
