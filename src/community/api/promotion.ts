import { asRecords } from '@/kit/data'
import { flag, number, optionalNumber, record, records, text } from '@/kit/fields'
import {
  type CommunityHttpReply,
  dataOf,
  http,
  infoOf,
  needsLogin,
  pageOf,
  Refused,
  rowsOf,
} from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import { yuan } from './records/kinds'

// Distributors' commissions, and rewards for invitations.

const seller = record({
  is_seller: flag,
  /** The rights were withdrawn. */
  is_disable: flag,
  /** How one becomes a distributor here, and whether the member has applied. */
  agent_way: number,
  on_apply: flag,
})

export const howToSeller = () => http.post('/shareapi/user/howToSeller').then(dataOf(seller))
export const applySell = () => http.change('/shareapi/user/applySell', undefined, 'harmless').then(infoOf)

const income = record({
  total_income: yuan,
  has_income: yuan,
  month_income: yuan,
  last_month_arrive_income: yuan,
  last_month_income: yuan,
  back_day_order_num: number,
  day_income: yuan,
  back_yesterday_order_num: number,
  yesterday_income: yuan,
})
export type PromotionIncome = ReturnType<typeof income>

/** Rejects with the reason if the member isn't a distributor. */
export const myIncome = () => http.post('/shareapi/user/myIncome').then(dataOf(income))

const html = dataOf(({ content }) => text(content))
export const incomeStatement = () => http.post('/shareapi/user/incomeStatement').then(html)
export const cashOutStatement = () => http.post('/shareapi/user/cashOutStatement').then(html)

export const getPromotionInfo = () =>
  http
    .post('/shareapi/user/promotionInfo')
    .then(dataOf(record({ create_time: text, order_num: optionalNumber, group_user_num: optionalNumber })))

const promotedOrder = record({
  order_id: text,
  create_time: text,
  status_show: text,
  /** 2 a blind box, 3 a fortune, anything else goods. */
  is_zg: number,
  goods_title: text,
  goods_info_list: records({ image: text, store_name: text, sku: text, goods_title: text }),
  pay_money: text,
  back_to_my_money: text,
  end_time_show: siteWord,
})
export type PromotedOrder = ReturnType<typeof promotedOrder>

export interface PromotedOrderQuery {
  page: number
  limit: number
  status?: 'packing' | 'shipped' | 'settled' | 'void'
  keyword?: string
}

export const getPromotedOrders = ({ page, limit, status, keyword }: PromotedOrderQuery) =>
  http.get('/shareapi/order/index', { page, limit, status, keyword }).then(rowsOf(promotedOrder))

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

/** Whether a new cash-out may be made. Any refusal but an expired session is a no. */
export const canCashOut = () =>
  http
    .post('/shareapi/user/canCashOut')
    .then(infoOf)
    .then(
      (answer) => answer === siteWord('可以提现'),
      (reason) => {
        if (reason instanceof Refused && !needsLogin(reason)) return false
        throw reason
      },
    )

export interface CashOutReceiver {
  type: 'weixin' | 'alipay'
  account: string
  real_name: string
  /** The picture of WeChat's payment code. */
  image?: string
}

/** With `isRepeat`, an earlier try may have gone through already. */
const payout = (reply: CommunityHttpReply) => ({ info: infoOf(reply), isRepeat: reply.isRepeat })

/** `num` is in yuan. Another `firstTry` makes it another payout. */
export const doCashOut = (num: string, receiver: CashOutReceiver, firstTry: number) => {
  const data = { num, ...receiver }
  return http.change('/shareapi/user/doCashOut', data, { once: { ...data, firstTry } }).then(payout)
}

export const withdrawToWallet = (num: string, firstTry: number) =>
  http.change('/shareapi/user/withdrawToWallet', { num }, { once: { num, firstTry } }).then(payout)

const cashOutRecord = record({
  id: text,
  out_num: text,
  type: text,
  account: siteWord,
  /** 0 failed, 1 and 2 under way, 3 paid. */
  status: number,
  fail_reason: siteWord,
  create_time_show: text,
  finish_time_show: text,
})
export type CashOutRecord = ReturnType<typeof cashOutRecord>

export const cashOutList = () =>
  http.post('/shareapi/user/cashOutList').then(
    dataOf(({ out_income, out_list }) => ({
      out_income: yuan(out_income),
      out_list: asRecords(out_list).map(cashOutRecord),
    })),
  )

const invited = record({ uid: text, avatar: text, nickname: text, create_time: text })

export const inviteRecord = ({ page }: { page: number }) =>
  http.post('/agapi/user/inviteRecord', { page }).then(pageOf(invited))

/** How many people the member has invited, and the points earned for that. */
export const getInviteReward = () =>
  http.post('/agapi/user/getInviteReward').then(dataOf(record({ count: number, score: number })))

/** `rule` is HTML. */
export const getInviteSetting = () =>
  http.post('/agapi/user/getInviteSetting').then(dataOf(record({ rule: text, notice: siteWord })))

const posterDesign = record({ id: text, image: text, slogan: text })
export type PosterDesign = ReturnType<typeof posterDesign>
export type PosterType = 'invite' | 'promotion'

/** What the back office has prepared for posters. The page adds the member and their code. */
export const shareHaiBao = ({ type }: { type: PosterType }) =>
  http.post('/agapi/user/shareHaiBao', { type }).then(rowsOf(posterDesign))
