import pictureOfAlipay from 'emoji:credit-card'
import pictureOfToken from 'emoji:coin'
import pictureOfWallet from 'emoji:purse'
import pictureOfWechat from 'emoji:speech-balloon'
import { useInit } from '@/community/store/init'
import { configBaseUrl } from './appConfig'
import { isWeixin } from './weixinUtils'

const orderTypes: Record<string, string> = {
  1: '社区消费',
  2: '社区收入',
  3: '商城消费',
  4: '钱包充值',
  5: '钱包提现',
  6: '退款',
  7: '充值会员',
}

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

const paymentTypes: Record<string, string> = {
  wechat: '微信',
  alipay: '支付宝',
  yue: '余额',
  virtual: '代币',
  apple_iap: '苹果内购',
}

/** The text of a wallet order's type. */
export const ORDER_TYPE = (code: number | string): string => orderTypes[code] ?? '类型'

/** The picture of a bill's type, where it has one. */
export function ORDER_TYPE_IMAGE(code: number | string): string | undefined {
  const file = orderPictures[code]
  return file && `${configBaseUrl}public/frontend/wallet/type/${file}`
}

/** What a paid bill was paid with. */
export const PAYMENT_TYPE = (channel: string): string | undefined => paymentTypes[channel]

export interface PayChannel {
  /** "yue" is the wallet's balance, "virtual" the community's token. */
  type: 'wechat' | 'alipay' | 'yue' | 'virtual'
  value: string
  img: string
}

const channels: PayChannel[] = [
  { type: 'wechat', value: '微信支付', img: pictureOfWechat },
  { type: 'alipay', value: '支付宝支付', img: pictureOfAlipay },
  { type: 'yue', value: '余额支付', img: pictureOfWallet },
  { type: 'virtual', value: '代币支付', img: pictureOfToken },
]

function isAvailable(type: PayChannel['type']): boolean {
  const { user_pay, wallet_balance_pay } = useInit().config
  const hasAccount = (bus: string) => !user_pay.some((entry) => entry.bus === bus && !entry.status)
  if (type === 'wechat') return hasAccount('pay_weixin_appid')
  if (type === 'alipay') return hasAccount('alipay_app_id') && !isWeixin()
  return type !== 'yue' || wallet_balance_pay
}

const TOKEN_CASH = 2

/** What an order is for decides what can pay it. */
function paysFor(type: PayChannel['type'], scene: number | undefined, kind: number): boolean {
  if (scene === 5) return type === 'wechat' || type === 'alipay'
  if (kind === TOKEN_CASH || scene === 3) return type === 'virtual'
  if (scene === 4) return type !== 'virtual'
  return scene !== 2 || type !== 'yue'
}

/** The channels that the cashier offers for an order's scene and kind of cash; all that there are without them. */
export function PAYMENT_TYPE_LIST(scene?: number, kind = 1): PayChannel[] {
  return channels.filter(({ type }) => isAvailable(type) && paysFor(type, scene, kind))
}
