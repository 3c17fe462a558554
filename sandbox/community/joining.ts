/*
 * Decides who may enter a board and handles the ways in: joining freely, applying, or paying.
 * Payment takes three calls: confirming gives an order key, creating an order needs that key back
 * in enciphered form, and paying the order adds the member and extends the subscription.
 * `needsApplication` is shared by the access report, the join route and the apply route, so they
 * agree on who has to apply.
 */
import { asText } from '@/kit/data'
import { answers, type Call, open, refuse, type Situations } from '../frame'
import { apply } from '../world/community/applications'
import { type Board, boards } from '../world/community/boards'
import { decipher } from '../world/community/cipher'
import { initConfig } from '../world/community/initConfig'
import { type Currency, isPointKind, POINT_KINDS, toCents } from '../world/community/ledger'
import { memberOf } from '../world/community/members'
import { orderType, requireShown } from '../world/community/orders'
import { bit, boardRecord, viewOf } from '../world/community/records'
import { mayVisit, moderates } from '../world/community/rights'
import { dateText, DAY } from '../world/time'
import { part, type World } from '../world/world'
import { boardOf } from './boards'

const CURRENCIES: Record<number, Currency> = { 1: 'money', 2: 'token', 3: 'score' }
/** The days left on the subscriptions that exist at the start. */
const DAYS_LEFT = 200

/** When subscriptions end, by board id and uid. */
const subscriptions = part(() => new Map<string, number>())

/** When the member's subscription ends; now, if they aren't a member. */
function paidUntil(world: World, board: Board, uid: string): number {
  if (!board.members.has(uid)) return world.now
  // Members without a stored end date get one counted from the current time; a payment then stores
  // a fixed date.
  return subscriptions(world).get(`${board.id}:${uid}`) ?? world.now + DAYS_LEFT * DAY
}

const memberships = orderType<Board>({
  prefix: 'F',
  billType: 'board',
  beforePay({ details: board, uid }) {
    // A board without a term is bought once, so members are refused. With a term, paying again is
    // a renewal.
    if (board.members.has(uid) && !board.price?.days) refuse(400, '您已加入该版块')
  },
  onPaid({ details: board, uid }, _, world) {
    const days = board.price?.days
    // Must run before the member is added. For a newcomer `paidUntil` returns now, so 30 days end
    // 30 days from now. If they were added first, they would pass for an existing member and get
    // 200 + 30 days. Renewals extend the current end date.
    if (days) subscriptions(world).set(`${board.id}:${uid}`, paidUntil(world, board, uid) + days * DAY)
    board.members.add(uid)
  },
})

function paidBoardOf(call: Call) {
  const board = boardOf(call)
  return { board, price: board.price ?? refuse(400, '该版块无需付费') }
}

const orderKey = (board: Board, uid: string) => `board-${board.id}-${uid}`

/**
 * Members and moderators are inside already and needn't apply. A guest has no uid, so the empty
 * text stands in for it.
 */
function needsApplication(call: Call, board: Board): boolean {
  const { viewer } = viewOf(call)
  const isInside = board.members.has(viewer?.uid ?? '') || moderates(viewer, board)
  return Boolean(board.isRestricted || board.takesApplications) && !isInside
}

const hintOf = ({ isRestricted }: Board) =>
  isRestricted ? '说说你带过的队和常跑的路线' : '简单介绍一下自己和你的车'

function audit(call: Call) {
  const board = boardOf(call)
  const view = viewOf(call)
  // Both conditions are needed: the viewer may visit the board and has no application left to
  // make.
  const isOpen = mayVisit(view.viewer, board) && !needsApplication(call, board)
  return { audit: bit(isOpen), audit_message: isOpen ? '' : hintOf(board), fid: boardRecord(board, view) }
}

export default answers({
  'POST /agapi/com/getBlockPower': open(audit),
  'POST /agapi/visit_audit/get_forum_power': open((call) => {
    const board = boardOf(call)
    const isAllowed = bit(mayVisit(viewOf(call).viewer, board))
    return {
      visit: { visit: isAllowed },
      audit: audit(call),
      send_thread: { send_thread: isAllowed },
      ...(board.price && { user: { is_user: isAllowed } }),
    }
  }),
  'POST /agapi/com/addToForum'(call) {
    const board = boardOf(call, 'id')
    const { viewer } = viewOf(call)
    const uid = call.rider.userId
    if (board.price && !mayVisit(viewer, board)) return refuse(400, '该版块需要付费后加入')
    if (needsApplication(call, board)) return { audit: 0, audit_message: hintOf(board) }
    if (board.circle?.owner === uid) return refuse(400, '圈主不能退出自己的圈子')
    // Joining and leaving share this route: `delete` returns false for someone who isn't a member,
    // and they are then added. Owners have been refused above, so they can't leave their own
    // circle this way.
    if (!board.members.delete(uid)) board.members.add(uid)
    return { info: '操作成功', audit: 1, audit_message: '' }
  },
  'POST /agapi/com/joinBlock'(call) {
    const board = boardOf(call)
    // Refuses those who could join directly, so that only applications which are needed get filed.
    if (!needsApplication(call, board)) return refuse(400, '无需申请')
    const member = memberOf(call)
    apply(call.world, { board, member, kind: 'member' }, asText(call.data.reason))
    return { info: `已申请加入“${board.name}”，请等待审核` }
  },

  'POST /agapi/com/isNoForumUser': open((call) => {
    const { board, price } = paidBoardOf(call)
    const { viewer } = viewOf(call)
    const isMember = board.members.has(viewer?.uid ?? '')
    // Members see the date their subscription ends, others the span that they would buy starting
    // today. It is shown only for boards with a term.
    const period = isMember
      ? dateText(paidUntil(call.world, board, viewer?.uid ?? ''))
      : `${dateText(call.now)}至${dateText(call.now + (price.days ?? 0) * DAY)}`
    // Price type 1 has no entry, so `integral_name` is undefined for it.
    const units: Record<number, string> = { 2: initConfig(call.origin).token_name, 3: POINT_KINDS.score }
    return {
      is_user: bit(isMember),
      is_no_pay: bit(moderates(viewer, board)),
      pay_forum_type: price.days ? 1 : 2,
      pay_forum_price_type: price.type,
      price: price.amount,
      price_ios: price.amount,
      integral_name: units[price.type],
      period_of_validity: price.days ? period : '永久有效',
      pay_forum_join_time: 1,
    }
  }),
  'POST /agapi/com/forumConfirmOrder': (call) => ({
    order_key: orderKey(paidBoardOf(call).board, call.rider.userId),
    pay_type: { flag: { flag: 'score' } },
  }),
  'POST /agapi/com/forumCreateOrder'(call) {
    const { board, price } = paidBoardOf(call)
    const uid = call.rider.userId
    // The key contains the board and the uid, so one obtained for another board or by another
    // rider doesn't match.
    if (decipher(asText(call.data.midkey)) !== orderKey(board, uid)) return refuse(400, '订单已过期')
    requireShown(call.data, toCents(price.amount))
    // The type picks the property name: type 3 with amount 50 becomes `{ score: toCents(50) }`. An
    // unknown type is charged as money.
    const cost = { [CURRENCIES[price.type] ?? 'money']: toCents(price.amount) }
    return {
      order_id: memberships.create(call.world, { uid, title: `加入${board.name}`, price: cost }, board).id,
    }
  },
  'POST /agapi/com/forumPayOrder'({ world, data, rider }) {
    // Only kinds of points are accepted here, and the check comes before the order is looked up.
    const pointKind = isPointKind(data.flag) ? data.flag : refuse(400, '该订单不支持此支付方式')
    memberships.own(world, rider.userId, data.order_id).pay('integral', { pointKind })
    return { info: '支付成功' }
  },
})

export const situations: Situations = {
  'boards cost tokens': (world) => {
    // Changes the price objects in place and leaves free boards alone.
    for (const { price } of boards(world)) if (price) price.type = 2
  },
}
