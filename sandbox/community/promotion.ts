/*
 * Answers the requests of the promotion centre: a distributor's income, team, promoted orders and
 * cash-outs. The figures are worked out afresh for each request from commissions, cash-outs and
 * `now`, so a cash-out finishes simply because time passes, with no step here that marks it done.
 * `forSeller` stands before the handlers that show or move a distributor's money and hands them
 * the rider's id. A payout must pass the checks in `cashOut` before it is recorded, and one to the
 * wallet is credited to the ledger afterwards.
 */
import dayjs from 'dayjs'
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type RiderCall, type Situations } from '../frame'
import { rowsOfPage } from '../paging'
import {
  applyToSell,
  type Commission,
  isApplying,
  isSeller,
  progressOf,
  type SaleStage,
} from '../world/community/commissions'
import { type Invitation, invitedBy } from '../world/community/invitations'
import { ledger, moneyText, toCents } from '../world/community/ledger'
import { memberOf, members } from '../world/community/members'
import {
  addCashOut,
  type CashOut,
  cashOutsOf,
  centsOf,
  commissionsOf,
  finishTimeOf,
  teamOf,
  withdrawableCents,
} from '../world/community/promotion'
import { bit } from '../world/community/records'
import { dateText, timeText } from '../world/time'

/**
 * The 1 yuan named in the refusal in `cashOut` and in `CASH_OUT_STATEMENT` is this figure written
 * out by hand, so the three have to change together.
 */
const MIN_CASH_OUT_CENTS = 100
const STATES = { packing: '待发货', shipped: '待收货', settled: '已结算', void: '已失效' }

const INCOME_STATEMENT = `<h3>佣金从哪里来</h3><p>你邀请的车友在商城、学堂下单或购买盲盒，你获得商品页标明的佣金；他们再邀请的车友下单，你获得其中的一半。</p>
<h3>预估收益</h3><p>已付款订单的佣金，按付款时间统计。退款的订单不计佣金。</p>
<h3>结算收益</h3><p>商城订单在买家确认收货后结算，课程和盲盒在付款后立即结算。结算后的收益可以提现。</p>`
/**
 * The text promises what `cashOut` enforces: the minimum amount, and no new cash-out until the
 * previous one is finished.
 */
const CASH_OUT_STATEMENT = `<h3>提现金额</h3><p>单笔最低 1 元，不收手续费。上一笔处理完之后才能再次提现。</p>
<h3>到账时间</h3><p>提现到微信或支付宝，3 至 7 个工作日内到账；转到钱包余额，立即到账。</p>
<h3>提现失败</h3><p>姓名与账号的实名不一致时，提现会被退回，金额回到可提现收益。</p>`

/**
 * Read from the settings on each call, so a change takes effect with the next request. It is one
 * switch for the whole world, not one per rider.
 */
const isBanned = ({ world }: Call) => Boolean(world.setting('promotionBanned', false))

/** Refuses everybody but a distributor in good standing. */
const forSeller = (answer: (call: RiderCall, uid: string) => unknown) => (call: RiderCall) => {
  // Being a distributor is checked first, so an outsider is told to apply even while the ban is
  // on. The first check has no `return` and relies on `refuse` not coming back.
  const uid = call.rider.userId
  if (!isSeller(call.world, uid)) refuse(400, '请先成为分销商！')
  return isBanned(call) ? refuse(400, '分销权限已被禁用') : answer(call, uid)
}

/**
 * Void commissions are left out of income, team and order totals. `promotedOrders` and
 * `orderCounts` read `commissionsOf` directly because they have to show the void ones too.
 */
const earned = ({ world, now }: Call, uid: string) =>
  commissionsOf(world, uid).filter((entry) => progressOf(entry, now).stage !== 'void')

function income(call: RiderCall, uid: string) {
  const { world, now } = call
  const all = earned(call, uid)
  // Compares calendar days or months, not spans of 24 hours or 30 days. On 31 March, one month ago
  // is clamped to the last day of February, so `ago` 1 still means February. An entry without a
  // time belongs to no period.
  const isIn = (time: number | undefined, unit: 'day' | 'month', ago: number) =>
    time !== undefined && dayjs(now).subtract(ago, unit).isSame(time, unit)
  const paidIn = (unit: 'day' | 'month', ago: number) =>
    all.filter(({ order }) => isIn(order.paidAt, unit, ago))
  const total = (entries: Commission[]) => moneyText(centsOf(entries))
  // Most periods go by the time of payment, but `last_month_arrive_income` goes by the time of
  // settlement: an order paid in March and settled in April counts there when asked in May.
  // `has_income` comes from `withdrawableCents`, not from these sums.
  return {
    total_income: total(all),
    has_income: moneyText(withdrawableCents(world, uid)),
    month_income: total(paidIn('month', 0)),
    last_month_income: total(paidIn('month', 1)),
    last_month_arrive_income: total(
      all.filter((entry) => isIn(progressOf(entry, now).settledAt, 'month', 1)),
    ),
    back_day_order_num: paidIn('day', 0).length,
    day_income: total(paidIn('day', 0)),
    back_yesterday_order_num: paidIn('day', 1).length,
    yesterday_income: total(paidIn('day', 1)),
  }
}

function team(call: RiderCall, uid: string) {
  const { world, origin } = call
  const { first, second } = teamOf(world, uid)
  const orders = earned(call, uid)
  // Counts the non-void orders this member placed and the people this member invited personally.
  // An avatar path is resolved against `origin`, while a full address would stay as it is.
  const row = ({ member, inviter, time }: Invitation) => ({
    user_info: { nickname: member.nickname, avatar: new URL(member.avatar, origin).href },
    create_time_show: dateText(time),
    order_num: orders.filter(({ order }) => order.uid === member.uid).length,
    child_num: invitedBy(world, member.uid).length,
    inviter_user_info: { nickname: members(world).byId(inviter)?.nickname },
  })
  return {
    group_user_num: first.length + second.length,
    level1_user_num: first.length,
    level2_user_num: second.length,
    leval1_user_list: first.map(row),
    level2_user_list: second.map(row),
  }
}

function orderRecord(commission: Commission, { now, origin }: Call) {
  const { order, sale, cents } = commission
  const { stage, settledAt } = progressOf(commission, now)
  // A settlement date wins over the stage for `end_time_show`. Without one, a void order reads as
  // not settling and any other as waiting for the buyer's receipt.
  return {
    order_id: order.id,
    create_time: timeText(order.createdAt),
    status_show: STATES[stage],
    is_zg: sale.kind,
    goods_title: order.title,
    goods_info_list: sale.goods(origin),
    pay_money: moneyText(order.payment?.cents ?? 0),
    back_to_my_money: moneyText(cents),
    end_time_show: settledAt ? dateText(settledAt) : stage === 'void' ? '不结算' : '确认收货后',
  }
}

function promotedOrders(call: RiderCall, uid: string) {
  const { status, keyword } = call.data
  // Filtering comes before paging, so pages are cut from the matches. Without a status all stages
  // pass, and an empty keyword matches everything because every string includes the empty one.
  const found = commissionsOf(call.world, uid)
    .filter((entry) => !status || progressOf(entry, call.now).stage === status)
    .filter(({ order }) => `${order.id} ${order.title}`.toLowerCase().includes(asText(keyword).toLowerCase()))
  return rowsOfPage(found, call.data).map((entry) => orderRecord(entry, call))
}

function orderCounts({ world, now }: Call, uid: string) {
  const stages = commissionsOf(world, uid).map((entry) => progressOf(entry, now).stage)
  const count = (stage: SaleStage) => stages.filter((reached) => reached === stage).length
  return { need_send_order: count('packing'), wait_order: count('shipped'), refund_order: count('void') }
}

/**
 * At exactly the finish time the cash-out already counts as finished, which also frees the
 * distributor to start the next one.
 */
const isUnderWay = (cashOut: CashOut, now: number) => now < finishTimeOf(cashOut)

function requireNoneUnderWay({ world, now }: Call, uid: string): void {
  if (cashOutsOf(world, uid).some((cashOut) => isUnderWay(cashOut, now)))
    refuse(400, '您还有未处理完的提现订单')
}

function cashOut(call: RiderCall, uid: string, target: Pick<CashOut, 'type' | 'account' | 'receiver'>) {
  const { world, data } = call
  requireNoneUnderWay(call, uid)
  // The limits are compared in cents and both ends are allowed: 99 is refused, 100 passes, and so
  // does the entire withdrawable sum. Nothing is stored until both checks are over.
  const cents = toCents(data.num)
  if (cents < MIN_CASH_OUT_CENTS) refuse(400, '单笔最低提现 1 元')
  if (cents > withdrawableCents(world, uid)) refuse(400, '超出可提现金额')
  return addCashOut(world, { ...target, seller: uid, cents })
}

function cashOutRecord(cashOut: CashOut, now: number) {
  const { id, cents, type, account, rejection, time } = cashOut
  // Being under way is tested first, so a cash-out that will be rejected still shows 1 until its
  // finish time. After that it shows 0 if it has a rejection, otherwise 3.
  const status = isUnderWay(cashOut, now) ? 1 : rejection ? 0 : 3
  return {
    ...{ id, type, account, status },
    out_num: moneyText(cents),
    fail_reason: rejection,
    create_time_show: timeText(time),
    finish_time_show: status === 1 ? '' : timeText(finishTimeOf(cashOut)),
  }
}

/**
 * `howToSeller` and `applySell` stay outside `forSeller`, since a rider needs them before becoming
 * a distributor.
 */
export default answers({
  'POST /shareapi/user/howToSeller'(call) {
    const { world, rider } = call
    return {
      is_seller: bit(isSeller(world, rider.userId)),
      is_disable: bit(isSeller(world, rider.userId) && isBanned(call)),
      agent_way: 1,
      on_apply: bit(isApplying(world, rider.userId)),
    }
  },
  'POST /shareapi/user/applySell': ({ world, rider }) => {
    applyToSell(world, rider.userId)
    return '申请已提交，请等待审核'
  },

  'POST /shareapi/user/promotionInfo': forSeller((call, uid) => ({
    create_time: dateText(memberOf(call).add_time * 1000),
    order_num: earned(call, uid).length,
    group_user_num: team(call, uid).group_user_num,
  })),
  'POST /shareapi/user/myIncome': forSeller(income),
  'POST /shareapi/user/myGroup': forSeller(team),
  'GET /shareapi/order/index': forSeller(promotedOrders),
  'POST /shareapi/user/getUserOrderNum': forSeller(orderCounts),
  'POST /shareapi/user/incomeStatement': open(() => ({ content: INCOME_STATEMENT })),
  'POST /shareapi/user/cashOutStatement': open(() => ({ content: CASH_OUT_STATEMENT })),

  'POST /shareapi/user/canCashOut': forSeller((call, uid) => {
    // This only informs. `cashOut` repeats the check, because another cash-out may have started in
    // between.
    requireNoneUnderWay(call, uid)
    return '可以提现'
  }),
  'POST /shareapi/user/doCashOut': forSeller((call, uid) => {
    // Trims first, so a field of blanks counts as missing. The fields are read before `cashOut`
    // runs, so incomplete details are refused before the amount is looked at.
    const required = (field: string) => asText(call.data[field]).trim() || refuse(400, '请填写完整的收款信息')
    const { type } = call.data
    // `yue` is refused here too: this route credits no wallet, which is the task of
    // `withdrawToWallet`.
    if (type !== 'weixin' && type !== 'alipay') return refuse(400, '提现方式有误')
    const receiver = { name: required('real_name'), paymentCode: type === 'weixin' ? required('image') : '' }
    cashOut(call, uid, { type, account: required('account'), receiver })
    return '已成功发起提现'
  }),
  'POST /shareapi/user/withdrawToWallet': forSeller((call, uid) => {
    // The cash-out has to come first, as its refusals keep the wallet from being credited. The
    // credit then takes its amount and id from the stored record, so both sides agree.
    const made = cashOut(call, uid, { type: 'yue', account: '钱包余额' })
    const wallet = ledger(call.world).of(uid)
    wallet.credit('money', made.cents, { type: 'promotion', info: '推广收益转入', orderId: made.id })
    return '已转入钱包余额'
  }),
  'POST /shareapi/user/cashOutList': forSeller(({ world, now }, uid) => {
    // The list holds all cash-outs, while `out_income` adds up only those that are finished and
    // not rejected.
    const all = cashOutsOf(world, uid)
    return {
      out_income: moneyText(centsOf(all.filter((entry) => !entry.rejection && !isUnderWay(entry, now)))),
      out_list: all.map((entry) => cashOutRecord(entry, now)),
    }
  }),
})

export const situations: Situations = {
  'promotion rights withdrawn': (world) => void (world.settings.promotionBanned = true),
}

export const examples: Examples = {
  'packageB/promotion-center/cash-out': [{}, { name: 'to the wallet', taps: ['payout.to.yue'] }],
}
