import { asRecord, asRecords, asText } from '@/kit/data'
import { given, optionalNumber } from '@/kit/fields'
import { t } from '@/kit/text'
import { type CommunityHttpReply, dataOf, http, infoOf, Refused } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'

// Paying for orders of any type.

export interface StoreOrder {
  order_id: Id
  /** "yue" the wallet's balance, "virtual" tokens. */
  paytype: 'yue' | 'virtual'
  /** Encrypted with `encrypt`. */
  password: string
}

/** Rejects unless the order is paid now. Resolves with the message to show. */
const payResult = dataOf(({ status, info }) => {
  const message = siteWord(info)
  if (!given(status)) throw new Error(message || t('failure.payment'))
  return message
})

/** Pays from the wallet. The back-end wants the password in the query, so this URL must never be logged. */
export const storePayOrder = ({ order_id, paytype, password }: StoreOrder) =>
  http.change('/payapi/index/pay_order', { order_id, paytype, password }, 'harmless', 'GET').then(payResult)

/** Pays with the kind of points named by `flag`, which needs no password. Its answer has no `status`. */
export const payOrder = (order: { order_id: Id; paytype: 'integral'; flag: string }) =>
  http.change('/payapi/index/pay_order', order, 'harmless', 'GET').then(infoOf)

/** The back-end expects it before a payment in tokens, with an empty password. */
export const startTokenPayment = (order: StoreOrder) =>
  http.change('/payapi/Index/pay_order', order, 'harmless', 'GET').then(payResult)

interface AlipayOrder {
  order_id: Id
  return_url: string
  quit_url: string
}

/** The HTML of the form that leads to Alipay. */
const alipayFormOf = dataOf(({ data }) => asText(asRecord(data).order_info))

export const getAlipayForm = (order: AlipayOrder) =>
  http
    .change('/payapi/Index/pay_order', { ...order, paytype: 'alipay' }, 'harmless', 'GET')
    .then(alipayFormOf)

export const getTipAlipayForm = (order: AlipayOrder) =>
  http
    .change('/payapi/index/pay_order', { ...order, paytype: 'alipay' }, 'harmless', 'GET')
    .then(alipayFormOf)

/** These responses tell success by their `code`; `msg` can be any text, also the reason of a refusal. */
function jsConfigOf(reply: CommunityHttpReply) {
  const { code, msg } = reply.data
  if (msg === 'error') throw new Refused(reply)
  if (code !== 200) throw new Refused({ ...reply, data: { info: msg, ...reply.data } })
  const { data, result } = asRecord(reply.data.data)
  return asRecord(asRecord(data ?? result).jsConfig)
}

// What `weChatPayment` needs inside WeChat's browser. The mall and the points shop have paths of their own.

export const getWeChatConfig = (key: Id) =>
  http
    .change('/payapi/index/pay_order', { paytype: 'weixin', order_id: key }, 'harmless', 'GET')
    .then(jsConfigOf)

export const getTipWeChatConfig = (order: { order_id: Id; return_url: string }) =>
  http
    .change('/payapi/Index/pay_order', { ...order, paytype: 'weixin', body: '打赏' }, 'harmless', 'GET')
    .then(jsConfigOf)

export const getMallWeChatConfig = (key: Id) =>
  http
    .change('/ebapi/auth_api/pay_order_new', { paytype: 'weixin', uni: key }, 'harmless', 'GET')
    .then(jsConfigOf)

/** The shop's own pay page also names the kind of bill. */
export const getPointsWeChatConfig = (key: Id, bill_type?: 'pay_shop_product') =>
  http
    .change('/shopapi/auth_api/pay_order_new', { paytype: 'weixin', uni: key, bill_type }, 'harmless', 'GET')
    .then(jsConfigOf)

const amountDue = dataOf(({ pay_price, pay_integral, integral_name, cartInfo }) => ({
  amount: optionalNumber(pay_price),
  /** On top of the amount; undefined where the back-end doesn't say. */
  points: optionalNumber(pay_integral),
  pointsName: siteWord(integral_name),
  /** A whole column, not a single piece. */
  is_column: given(asRecord(asRecords(cartInfo)[0]?.productInfo).is_column),
}))
export type AmountDue = ReturnType<typeof amountDue>

export const getMallAmount = (uni: Id) => http.post('/ebapi/user_api/get_order', { uni }).then(amountDue)
export const getColumnAmount = (uni: Id) =>
  http.post('/columnapi/user_api/get_order', { uni }).then(amountDue)
export const getPointsAmount = (uni: Id) => http.get('/shopapi/user_api/get_order', { uni }).then(amountDue)

export const cancelPay = ({ orderId }: { orderId: Id }) =>
  http.change('/payapi/Index/cancel_pay', { orderId }, 'harmless').then(infoOf)
