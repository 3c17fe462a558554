import { t } from '@/kit/text'
import { payChannels } from '@/community/ui/payment/paymentPlugin'

/** A channel of the tip popup. */
export interface TipChannel {
  readonly name: string
  img: 'wechat' | 'alipay' | 'apple' | 'balance' | 'token'
  paytype: 'weixin' | 'alipay' | 'apple_iap' | 'yue' | 'virtual'
  /** The URL of its icon. */
  picture?: string
}

/** `name` is a getter, so that it follows the language. */
const channel = (nameKey: string, fields: Omit<TipChannel, 'name'>): TipChannel => ({
  ...fields,
  get name() {
    return t(nameKey)
  },
})

const wechat = channel('payment.with.wechat', {
  img: 'wechat',
  paytype: 'weixin',
  picture: payChannels.wechat.img,
})
const alipay = channel('payment.with.alipay', {
  img: 'alipay',
  paytype: 'alipay',
  picture: payChannels.alipay.img,
})
const apple = channel('payment.apple_iap', { img: 'apple', paytype: 'apple_iap' })
const balance = channel('payment.with.yue', { img: 'balance', paytype: 'yue', picture: payChannels.yue.img })
const token = channel('payment.with.virtual', {
  img: 'token',
  paytype: 'virtual',
  picture: payChannels.virtual.img,
})

export const tipPaymentChannels = {
  tipPaymentMoney: [wechat, alipay, apple, balance],
  tipPaymentToken: [token],
  /** WeChat's browser blocks Alipay, and the popup pays by WeChat only through that browser's bridge. */
  getH5Weixin: (): TipChannel[] => [wechat, balance],
  getH5Browser: (): TipChannel[] => [alipay, balance],
  getToken: (): TipChannel[] => [token],
}
