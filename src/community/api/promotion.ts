import { asRecords } from '@/kit/data'
import { flag, number, record, records, text } from '@/kit/fields'
import { dataOf, http, infoOf, pageOf } from '@/community/core/http'
import type { Id } from './arguments'

// Distributors' commissions, and rewards for invitations.

const seller = record({
  is_seller: flag,
  /** The rights were withdrawn. */
  is_disable: flag,
  /** How one becomes a distributor here, and whether the member has applied. */
  agent_way: number,
  on_apply: flag,
})
export type SellerState = ReturnType<typeof seller>

export const howToSeller = () => http.post('/shareapi/user/howToSeller').then(dataOf(seller))
export const applySell = () => http.post('/shareapi/user/applySell').then(infoOf)

const income = record({
  total_income: text,
  has_income: text,
  month_income: text,
  last_month_arrive_income: text,
  last_month_income: text,
  back_day_order_num: number,
  day_income: text,
  back_yesterday_order_num: number,
  yesterday_income: text,
})
export type PromotionIncome = ReturnType<typeof income>

/** Rejects with the reason if the member isn't a distributor. */
export const myIncome = () => http.post('/shareapi/user/myIncome').then(dataOf(income))

const article = dataOf(record({ name: text, content: text }))
export const incomeStatement = () => http.post('/shareapi/user/incomeStatement').then(article)

export const getPromotionInfo = () =>
  http
    .post('/shareapi/user/promotionInfo')
    .then(dataOf(record({ nickname: text, avatar: text, create_time: text, order_num: number })))

const member = {
  user_info: record({ avatar: text, nickname: text }),
  create_time_show: text,
  order_num: number,
}
const team = record({
  group_user_num: number,
  level1_user_num: number,
  level2_user_num: number,
  leval1_user_list: records({ ...member, child_num: number }),
  level2_user_list: records({ ...member, inviter_user_info: record({ nickname: text }) }),
})
export type PromotionTeam = ReturnType<typeof team>

export const myGroup = () => http.post('/shareapi/user/myGroup').then(dataOf(team))

/** Resolves with "可以提现" when a withdrawal is allowed. */
export const canCashOut = () => http.post('/shareapi/user/canCashOut').then(infoOf)

export interface CashOut {
  /** Yuan. */
  num: string
  type: 'weixin' | 'alipay'
  account: string
  real_name: string
  /** The picture of a payment code. */
  image?: string
}

/** Validates a withdrawal; `doCashOut` then makes it. */
export const cashOut = ({ num, type, account, real_name, image }: CashOut) =>
  http.post('/shareapi/user/cashOut', { num, type, account, real_name, image }).then(infoOf)

export const doCashOut = ({ num, type, account, real_name, image }: CashOut) =>
  http.post('/shareapi/user/doCashOut', { num, type, account, real_name, image }).then(infoOf)

export const withdrawToWallet = ({ num }: { num: string }) =>
  http.post('/shareapi/user/withdrawToWallet', { num }).then(infoOf)

const cashOutRecord = record({
  id: text,
  out_num: text,
  type: text,
  account: text,
  /** 0 failed, 1 and 2 under way, 3 paid. */
  status: number,
  fail_reason: text,
  create_time_show: text,
  finish_time_show: text,
})
export type CashOutRecord = ReturnType<typeof cashOutRecord>

export const cashOutList = () =>
  http.post('/shareapi/user/cashOutList').then(
    dataOf(({ out_income, out_list }) => ({
      out_income: text(out_income),
      out_list: asRecords(out_list).map(cashOutRecord),
    })),
  )

const invited = record({ uid: text, avatar: text, nickname: text, create_time: text })

export const inviteRecord = ({ page }: { page: number }) =>
  http.post('/agapi/user/inviteRecord', { page }).then(pageOf(invited))

/** The reward for an invitation, and its rules. */
export const getInviteReward = () =>
  http
    .post('/agapi/user/getInviteReward')
    .then(dataOf(record({ count: number, reward: number, reward_name: text })))
export const getInviteSetting = () => http.post('/agapi/user/getInviteSetting').then(article)

/** The pictures of posters to share. */
export const shareHaiBao = ({ type }: { type?: Id } = {}) =>
  http
    .post('/agapi/user/shareHaiBao', { type })
    .then(dataOf(({ list }) => asRecords(list).map(record({ id: text, image: text }))))
