/*
 * Lists a member's bills and takes withdrawals. A withdrawal is a debit in the ledger and has no
 * stored progress: its status, its steps and the frozen sum are worked out from the bill's age and
 * rejection whenever somebody asks. So moving the world's clock is enough to make one arrive, and
 * the wallet's balances follow from the same rule.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import {
  type Account,
  BILL,
  type Bill,
  isPointKind,
  ledger,
  moneyText,
  toCents,
  toUnits,
} from '../world/community/ledger'
import { DAY, dateText, HOUR, timeText } from '../world/time'

const MIN_WITHDRAWAL_CENTS = 100
/**
 * Both times count from the request, not from the step before.
 */
const REVIEW_MS = 2 * HOUR
const TRANSFER_MS = DAY

/**
 * Clients send these numbers too, as the filter of the withdrawal list.
 */
const [REJECTED, UNDER_WAY, ARRIVED] = [-1, 0, 1]

function withdrawalStatus({ rejection, time }: Bill, now: number): number {
  // A rejection counts at any age. Otherwise a withdrawal made at 10:00 is under way until just
  // before 10:00 on the next day.
  if (rejection) return REJECTED
  return now < time + TRANSFER_MS ? UNDER_WAY : ARRIVED
}

const withdrawalsOf = (account: Account) => account.bills.filter(({ type }) => type === 'withdrawal')

/** The withdrawals that are under way. */
export function frozenCents(account: Account, now: number): number {
  const underWay = withdrawalsOf(account).filter((bill) => withdrawalStatus(bill, now) === UNDER_WAY)
  // Debits are negative, so subtracting them gives a positive sum: -2000 and -500 make 2500.
  return underWay.reduce((sum, { cents }) => sum - cents, 0)
}

function withdrawalSteps({ rejection, time }: Bill, now: number) {
  // A step that is still to come has no time. Three hours after the request, the submission and
  // the review show theirs and the arrival is blank.
  const step = (title: string, afterMs: number, remark = '') => ({
    title,
    remark,
    time: time + afterMs <= now ? timeText(time + afterMs) : '',
  })
  // A rejection takes the place of both later steps, with its reason as the remark.
  const later = rejection
    ? [step('审核未通过，已退回余额', REVIEW_MS, rejection)]
    : [step('审核通过', REVIEW_MS), step('到账', TRANSFER_MS)]
  return [step('提交申请', 0), ...later]
}

function billRecord(bill: Bill, now: number) {
  const isMoney = bill.currency === 'money'
  // The amount is shown without its sign, and `amount_type` carries the direction: a debit of 2000
  // cents becomes 20 yuan with type 0.
  const cents = Math.abs(bill.cents)
  return {
    id: bill.id,
    order_id: bill.orderId,
    order_type: BILL[bill.type],
    info: bill.info,
    amount: isMoney ? moneyText(cents) : String(toUnits(cents)),
    amount_type: bill.cents > 0 ? 1 : 0,
    pay_type: bill.provider ?? (isMoney ? 'yue' : 'virtual'),
    pay_time: timeText(bill.time),
    create_time: timeText(bill.time),
    call_back_order_id: bill.providerOrderId ?? '',
    relation_url: bill.route ?? '',
    ...(bill.type === 'withdrawal' && {
      status: withdrawalStatus(bill, now),
      order_change: withdrawalSteps(bill, now),
    }),
  }
}

/** Points have a log of their own. */
const billsOf = ({ world, rider }: RiderCall) =>
  ledger(world)
    .of(rider.userId)
    .bills.filter(({ currency }) => !isPointKind(currency))

function monthPage(call: RiderCall, matches: (bill: Bill) => boolean) {
  const month = asText(call.data.month)
  // The month is compared with the beginning of the date's text, so it must be written in the form
  // that `dateText` gives.
  const found = billsOf(call).filter((bill) => dateText(bill.time).startsWith(month) && matches(bill))
  found.sort((one, other) => other.time - one.time)
  // `count` covers all matches of the month, not just the rows of this page.
  return { list: rowsOfPage(found, call.data).map((bill) => billRecord(bill, call.now)), count: found.length }
}

/** The bill's code in the filter, which only has codes up to 7: top-ups are 4, the rest spending (1) or income (2). */
function filterCode({ type, cents }: Bill): number {
  if (type === 'topUp' || type === 'tokensBought') return 4
  // This compares the numbers in `BILL`, so types up to membership keep their own code, and those
  // above it are sorted by sign alone.
  if (BILL[type] <= BILL.membership) return BILL[type]
  return cents > 0 ? BILL.income : BILL.spending
}

function withdraw({ world, rider, data }: RiderCall): Bill {
  const { pay_type: provider, amount } = data
  if (asNumber(world.setting('is_balance_withdraw', 1)) !== 1) return refuse(400, '暂未开放提现')
  if (provider !== 'wechat' && provider !== 'alipay') return refuse(400, '请选择提现方式')
  if (!data.account || !data.real_name) return refuse(400, '请填写收款账号和姓名')
  // This lets `20` and `20.55` through but not `-5`, `1e3` or `0.001`, so what reaches `toCents`
  // has whole cents.
  if (!/^\d{1,9}(\.\d{1,2})?$/.test(asText(amount))) return refuse(400, '提现金额有误')
  if (toCents(amount) < MIN_WITHDRAWAL_CENTS) return refuse(400, '最低提现1元')
  const info = provider === 'wechat' ? '提现到微信' : '提现到支付宝'
  // The debit is made at once, so the balance falls now and `frozenCents` counts the sum until it
  // arrives.
  return ledger(world)
    .of(rider.userId)
    .debit('money', toCents(amount), { type: 'withdrawal', info, provider })
}

export default answers({
  'GET /payapi/Index/get_bill_list': (call) =>
    monthPage(call, (bill) => call.data.type === 'all' || filterCode(bill) === Number(call.data.type)),
  'GET /payapi/Index/get_withdraw_list': (call) =>
    monthPage(
      call,
      (bill) =>
        bill.type === 'withdrawal' &&
        (call.data.type === 'all' || withdrawalStatus(bill, call.now) === Number(call.data.type)),
    ),
  'GET /payapi/Index/get_bill_detail'(call) {
    // The search covers the member's own bills without points, so the id of another bill is
    // refused as unknown.
    const bill = billsOf(call).find(({ id }) => id === Number(call.data.id)) ?? refuse(400, '账单不存在')
    return billRecord(bill, call.now)
  },
  'POST /payapi/Index/withdraw'(call) {
    const { world, rider, data } = call
    // `withdraw` doesn't look at the password, so this check has to come before it.
    ledger(world).of(rider.userId).checkPassword(data.password)
    return { id: withdraw(call).id, info: '提现申请已提交' }
  },
})

const billQuery =
  (matches: (bill: Bill) => unknown) =>
  ({ world, rider }: Scene) => ({ id: ledger(world).of(rider.userId).bills.find(matches)?.id ?? 0 })

export const examples: Examples = {
  'packageB/wallet/wallet_bill': [
    {},
    { name: 'filter', taps: ['bills.all'] },
    { name: 'empty', account: '13800000003' },
  ],
  'packageB/wallet/bill_plan': [
    { query: billQuery(({ type }) => type === 'topUp') },
    { name: 'refund', query: billQuery(({ type }) => type === 'refund') },
  ],
  'packageB/wallet/withdraw_plan': [
    { query: billQuery(({ type }) => type === 'withdrawal') },
    { name: 'rejected', query: billQuery(({ rejection }) => rejection) },
  ],
}
