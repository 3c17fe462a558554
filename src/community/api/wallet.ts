import { asFlag, asRecords, asText } from '@/kit/data'
import { flag, given, number, optionalNumber, record, records, text, unlessZero } from '@/kit/fields'
import { dataOf, http, infoOf, pageOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery } from './arguments'
import { announced } from './changes'
import { placedOrder } from './placedOrders'
import { yuan } from './records/kinds'
import { getAppBasicConfig } from './site'

// The wallet: its balances, pay password, tokens and bills, and cards to redeem. Passwords are encrypted with `encrypt`.

/**
 * The ways to pay that the member has set up.
 * @public
 */
export const getUserPaySet = () =>
  http.get('/payapi/Index/get_user_pay_set').then(
    dataOf(({ isWalletOpen, has_password }) => ({
      isWalletOpen: asFlag(isWalletOpen),
      has_password: asFlag(has_password),
    })),
  )

const wallet = record({
  all_money: yuan,
  enable_money: yuan,
  /** Frozen. */
  disable_money: yuan,
  /** Tokens on iOS and everywhere else. */
  token_ios: number,
  token_other: number,
  /** False until the wallet can be used to pay. */
  status: given,
})
export type WalletSummary = ReturnType<typeof wallet>

/** Rejects with `error_code` "no_phone" or "no_password" until the member has set up the wallet. */
export const getMyWallet = () => http.get('/payapi/Index/get_my_wallet').then(dataOf(wallet))

/** Resolves with a ticket that allows one change of the pay password. */
export const checkPayPassword = ({ password }: { password: string }) =>
  http
    .change('/payapi/Index/check_password', { password }, 'harmless')
    .then(dataOf(({ ticket }) => asText(ticket)))

/** The first pay password needs no ticket. Later ones are refused without, with `error_code` "no_proof". */
export const setPayPassword = ({ password, ticket }: { password: string; ticket: string }) =>
  http.change('/payapi/Index/set_password', { password, ticket }, 'harmless').then(infoOf)

/** `verify` is the code that was sent to the member's phone. */
export const resetPayPassword = ({ password, verify }: { password: string; verify: string }) =>
  http
    .change('/payapi/Index/forget_password', { password, verify }, 'harmless', 'GET')
    .then(dataOf(record({ status: given, info: siteWord })))

const tokenSettings = record({
  token_name: siteWord,
  token_recharge: unlessZero,
  /** Where tokens are sold: 1 everywhere, 0 only on iOS. */
  usable_range: optionalNumber,
})
export type TokenSettings = ReturnType<typeof tokenSettings>

export const getTokenSettings = () => getAppBasicConfig().then(tokenSettings)

const article = record({ name: siteWord, content: text })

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

/** Orders a token package; resolves with the order. Refused if `payPrice` is no longer the price. */
export const rechargeToken = (order: { id: Id; payPrice: string }) =>
  http
    .change('/payapi/Index/recharge_token', order, 'once')
    .then(placedOrder(({ order_id }) => asText(order_id)))

export const readBill = record({
  id: text,
  order_id: text,
  order_type: number,
  info: siteWord,
  /** Without a sign. */
  amount: text,
  /** Money came in. */
  amount_type: given,
  pay_type: text,
  pay_time: text,
  create_time: text,
  /** The order's number at WeChat or Alipay. */
  call_back_order_id: text,
  /** The route of the order or record behind the bill. */
  relation_url: text,
  /** Of a withdrawal: -1 it failed, 0 it is under way, 1 it has arrived. */
  status: optionalNumber,
  /** The steps of a withdrawal; those still to come have no time. */
  order_change: records({ title: siteWord, time: text, remark: siteWord }),
})
export type WalletBillLine = ReturnType<typeof readBill>

export interface BillQuery extends PageQuery {
  /** "2025-06" */
  month: string
  /** "all", or a bill's `order_type`, or a withdrawal's `status`. */
  type: string
}

export const getBillList = ({ month, type, page, row }: BillQuery) =>
  http.get('/payapi/Index/get_bill_list', { month, type, page, limit: row }).then(pageOf(readBill))

export const getWithdrawList = ({ month, type, page, row }: BillQuery) =>
  http.get('/payapi/Index/get_withdraw_list', { month, type, page, limit: row }).then(pageOf(readBill))

export const getBillDetail = ({ id }: { id: Id }) =>
  http.get('/payapi/Index/get_bill_detail', { id }).then(dataOf(readBill))

export const readWithdrawal = record({
  /** Yuan. */
  amount: text,
  pay_type: (value): 'wechat' | 'alipay' => (value === 'alipay' ? value : 'wechat'),
  account: text,
  real_name: text,
})
export type Withdrawal = ReturnType<typeof readWithdrawal>

/**
 * Resolves with the bill's id and the message. With `isRepeat`, an earlier try may have gone through already. Another
 * `firstTry` makes it another withdrawal.
 */
export const withdraw = async (withdrawal: Withdrawal, password: string, firstTry: number) => {
  const data = { ...withdrawal, password }
  const reply = await http.change('/payapi/Index/withdraw', data, { once: { ...withdrawal, firstTry } })
  return { ...dataOf(record({ id: text, info: siteWord }))(reply), isRepeat: reply.isRepeat }
}

export const conversionSecretKey = (query: { secret_key_num: string }) =>
  announced(
    http.change('/agapi/com/conversion_secret_key', query, 'once', 'GET').then(infoOf),
    'cardRedeemed',
  )

const exchange = record({
  conversion_goods_name: siteWord,
  secret_key_name: text,
  secret_key_number: text,
  conversion_time: text,
  is_used: flag,
})
export type CardExchangeRecord = ReturnType<typeof exchange>

export const conversionSecretKeyRecord = (query: { page: number; limit: number }) =>
  http.get('/agapi/com/conversion_secret_key_record', query).then(rowsOf(exchange))
