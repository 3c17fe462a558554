import { asFlag, asRecords, asText } from '@/kit/data'
import { flag, given, number, record, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import type { Id } from './arguments'

// Paying, tokens, and cards to redeem.

export interface StoreOrder {
  order_id: Id
  /** "yue" the wallet's balance, "virtual" tokens. */
  paytype: string
  /** As `encrypt` returns it. */
  password: string
}

/** Pays from the wallet. */
export const storePayOrder = ({ order_id, paytype, password }: StoreOrder) =>
  http
    .post('/payapi/Index/store_pay_order', { order_id, paytype, password })
    .then(dataOf(({ status, info }) => ({ isPaid: Boolean(number(status)), info: asText(info) })))

/** Starts a payment with a method other than the wallet. */
export const payOrder = ({
  order_id,
  paytype,
  flag: kind,
}: {
  order_id: Id
  paytype: string
  flag?: string
}) => http.get('/payapi/Index/pay_order', { order_id, paytype, flag: kind }).then(dataOf((data) => data))

export const cancelPay = ({ orderId }: { orderId: Id }) =>
  http.post('/payapi/Index/cancel_pay', { orderId }).then(infoOf)

/** Whether an order was paid by now. */
export const queryOrder = ({ order_id }: { order_id: Id }) =>
  http
    .post('/payapi/Index/query_order', { order_id })
    .then(dataOf(({ trade_state }) => asText(trade_state) === 'SUCCESS'))

/** The ways to pay that the member has set up. */
export const getUserPaySet = () =>
  http.get('/payapi/Index/get_user_pay_set').then(
    dataOf(({ isWalletOpen, has_password }) => ({
      isWalletOpen: asFlag(isWalletOpen),
      has_password: asFlag(has_password),
    })),
  )

const wallet = record({
  all_money: text,
  enable_money: text,
  /** Frozen. */
  disable_money: text,
  /** Tokens on iOS and everywhere else. */
  token_ios: number,
  token_other: number,
  /** False until the wallet can be used to pay. */
  status: given,
})
export type WalletSummary = ReturnType<typeof wallet>

/** Rejects with `error_code` "no_phone" or "no_password" until the member has set up the wallet. */
export const getMyWallet = () => http.get('/payapi/Index/get_my_wallet').then(dataOf(wallet))

const article = record({ name: text, content: text })

/** Texts of the wallet: 1 its agreement, 2 its help. */
export const getPayment = ({ id }: { id: Id }) =>
  http.post('/payapi/Index/get_payment', { id }).then(dataOf(article))

const meal = record({ id: text, token_num: number, money: text })
export type TokenRechargeMeal = ReturnType<typeof meal>

/** The member's tokens, and the packages to buy. */
export const topupTokens = () =>
  http.post('/payapi/Index/topup_tokens').then(
    dataOf(({ money, recharge_remark, meal: meals }) => ({
      money: record({ token_ios: number, token_other: number })(asRecords(money)[0]),
      recharge_remark: article(recharge_remark),
      meal: asRecords(meals).map(meal),
    })),
  )

/** Orders a token package; resolves with the order. */
export const rechargeToken = (id: Id) =>
  http.post('/payapi/Index/recharge_token', { id }).then(dataOf(({ order_id }) => asText(order_id)))

export const conversionSecretKey = (query: { secret_key_num: string }) =>
  http.get('agapi/com/conversion_secret_key', query).then(infoOf)

const exchange = record({
  conversion_goods_name: text,
  secret_key_name: text,
  secret_key_number: text,
  conversion_time: text,
  is_used: flag,
})
export type CardExchangeRecord = ReturnType<typeof exchange>

export const conversionSecretKeyRecord = (query: { page: number; limit: number }) =>
  http.get('agapi/com/conversion_secret_key_record', query).then(rowsOf(exchange))
