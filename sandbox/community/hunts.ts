/*
 * Runs the prize hunts that members enter with points: listing, joining, the rider's numbers, and
 * claiming and receiving a won prize. Orders aren't stored here; they are worked out from a hunt's
 * `entries`, and the order id is rebuilt from the hunt and the rider. The position of an entry in
 * the list determines its number, so entries must keep their order. A hunt is open until it has a
 * `result` or is cancelled, and the prize routes go through the check for the winner.
 */
import dayjs from 'dayjs'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { enter, FIRST_NUMBER, type Hunt, hunts, winningEntry, WON_HUNTS } from '../world/community/hunts'
import { POINT_KINDS, toCents } from '../world/community/ledger'
import { memberOf, userRecord } from '../world/community/members'
import { requireShown } from '../world/community/orders'
import { claimGoods, deliveryRecord, goodsInfo, receive } from '../world/community/prizes'
import { dateText, timeText } from '../world/time'

const DRAWN = 1
const NOT_DRAWN = 2

const huntOf = ({ world, data }: Call): Hunt =>
  hunts(world).find(({ id }) => id === Number(data.id)) ?? refuse(400, '夺宝不存在')

/**
 * A result is an object and so counts as closed by itself; the cancelled flag is consulted only
 * when there is none.
 */
const isClosed = ({ result, isCancelled }: Hunt) => Boolean(result ?? isCancelled)

function huntRecord(hunt: Hunt, { origin }: Call) {
  const { id, prize, score, target, closesAt, entries, result } = hunt
  // With no entries, the closing time stands in for the time of the last entry.
  const lastTime = entries.at(-1)?.time ?? closesAt
  const winner = winningEntry(hunt)?.member
  return {
    ...goodsInfo(prize.goodsId, origin),
    id,
    score,
    flag_name: POINT_KINDS.score,
    user_num: entries.length,
    need_num: target,
    status: result ? DRAWN : NOT_DRAWN,
    is_end: Number(isClosed(hunt)),
    end_time_show: timeText(closesAt).slice(0, 16),
    open_num: result?.number,
    prize: { create_time: timeText(lastTime), time_str: dayjs(lastTime).format('.SSS') },
    ticket_title: '排列五',
    ticket_time: dateText(result ? lastTime : closesAt),
    ticket: result?.ticket,
    open_user: winner && { nickname: winner.nickname, avatar_35: userRecord(winner, origin).avatar_35 },
  }
}

function listed(call: Call, status: number) {
  // Any status other than 1, including NaN from a missing field, selects the hunts not yet drawn,
  // cancelled ones among them.
  const found = hunts(call.world).filter(({ result }) => Boolean(result) === (status === DRAWN))
  return rowsOfPage(found, call.data).map((hunt) => huntRecord(hunt, call))
}

function ownNumbers({ entries, result, isCancelled }: Hunt, { rider }: RiderCall) {
  // The index must run over everyone's entries, so filtering by rider happens inside the callback.
  // If the rider owns the first and third entries, the numbers are `FIRST_NUMBER` and
  // `FIRST_NUMBER + 2`; filtering first would make the second one wrong.
  return entries.flatMap(({ member, time }, index) => {
    const num = FIRST_NUMBER + index
    // After a draw the status is 1 for the winning number and 0 for the others. Before it, -1
    // means cancelled and 2 means still waiting.
    const status = result ? Number(result.number === num) : isCancelled ? -1 : NOT_DRAWN
    return member.uid === rider.userId ? [{ num, status, create_time_show: timeText(time).slice(0, 16) }] : []
  })
}

/** A member has one order for each hunt that they entered. */
const orderIdOf = (huntId: number, uid: string) => `D${huntId}${uid}`

/**
 * A length of 0 is falsy, so hunts the rider never entered drop out.
 */
const entered = (call: RiderCall) => hunts(call.world).filter((hunt) => ownNumbers(hunt, call).length)

const isWinner = (hunt: Hunt, { rider }: RiderCall) => winningEntry(hunt)?.member.uid === rider.userId

/**
 * The id is never taken apart: it is built again for each hunt the rider entered and compared.
 * Hunt 82 and uid 7 give `D827`. Since the rider's own uid goes in, the search covers only their
 * own entries.
 */
const ownHunt = (call: RiderCall): Hunt =>
  entered(call).find(({ id }) => orderIdOf(id, call.rider.userId) === call.data.order_id) ??
  refuse(400, '订单不存在')

const ownPrize = (call: RiderCall) =>
  isWinner(ownHunt(call), call) ? ownHunt(call).prize : refuse(400, '您没有中奖')

/**
 * One order covers all numbers the rider holds in a hunt: with a score of 50 and three numbers,
 * `pay_info` shows 150.
 */
function orderRecord(hunt: Hunt, call: RiderCall) {
  const logs = ownNumbers(hunt, call)
  const loot_info = goodsInfo(hunt.prize.goodsId, call.origin)
  // Used for those who didn't win: 0 once drawn, -1 if cancelled, 5 while waiting. A winner's
  // status comes from the prize's delivery instead.
  const order_status = hunt.result ? 0 : hunt.isCancelled ? -1 : 5
  return {
    ...(isWinner(hunt, call) ? deliveryRecord(hunt.prize, call.now) : { order_status }),
    order_id: orderIdOf(hunt.id, call.rider.userId),
    create_time_show: logs[0]?.create_time_show,
    loot_data: { ...loot_info, loot_info },
    pay_info: { score: hunt.score * logs.length, name: POINT_KINDS.score },
    logs,
  }
}

export default answers({
  'POST /agapi/loot/recommended': open((call) => listed(call, NOT_DRAWN).filter(({ is_end }) => !is_end)),
  'POST /agapi/loot/wins': open((call) => listed(call, DRAWN)),
  'POST /agapi/loot/list': open((call) => listed(call, Number(call.data.status))),
  'POST /agapi/loot/info': open((call) => huntRecord(huntOf(call), call)),
  'POST /agapi/loot/numbers': (call) => ownNumbers(huntOf(call), call),
  'POST /agapi/loot/join'(call) {
    const hunt = huntOf(call)
    // Both checks must come before `enter`, which runs last, while the reply text is being built.
    if (isClosed(hunt)) refuse(400, '夺宝已截止')
    requireShown(call.data, toCents(hunt.score))
    return `参与成功，您的号码是${enter(hunt, memberOf(call), call.world)}`
  },
  'POST /agapi/loot/orders': (call) =>
    rowsOfPage(entered(call), call.data).map((hunt) => orderRecord(hunt, call)),
  'POST /agapi/loot/order': (call) => orderRecord(ownHunt(call), call),
  'POST /agapi/loot/claim_goods': (call) => claimGoods(ownPrize(call), call.data, call.world),
  'POST /agapi/loot/receive': (call) => receive(ownPrize(call), call.now),
})

export const examples: Examples = {
  'packageD/blind-box/gem-detail': [{ query: { id: 82 } }, { name: 'drawn', query: { id: 86 } }],
  'packageD/blind-box/rules': { query: { id: 81 } },
  'packageD/blind-box/create-luck-order': {
    query: ({ rider }) => ({ orderId: orderIdOf(WON_HUNTS.toClaim, rider.userId) }),
  },
  'packageD/blind-box/order-luck-detail': {
    query: ({ rider }) => ({ orderId: orderIdOf(WON_HUNTS.shipped, rider.userId) }),
  },
}
