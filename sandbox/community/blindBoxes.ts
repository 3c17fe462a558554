/*
 * Sells blind boxes and hands over what they contain. Creating an order only registers it; the
 * prize is drawn in `onPaid`, which puts the draw at the front of the world's list and pays the
 * commission. The order pages then find the rider's own draws by order id. A prize with a
 * `goodsId` is claimed as goods, and one without it is exchanged for a course.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import {
  type Box,
  boxCategories,
  boxes,
  type Draw,
  drawPrize,
  draws,
  SAMPLE_DRAWS,
  stockOf,
} from '../world/community/boxes'
import { listPriceOf } from '../world/community/columns/records'
import { grantColumn, ownsColumn } from '../world/community/columns/shelves'
import { isSeller, payCommission } from '../world/community/commissions'
import { columns } from '../world/community/goods'
import { moneyText, toCents } from '../world/community/ledger'
import { type Member, memberOf, userRecord } from '../world/community/members'
import { orderType, requireShown } from '../world/community/orders'
import { claimGoods, deliveryRecord, goodsInfo, receive } from '../world/community/prizes'
import { columnRecord } from '../world/community/records'
import { timeText } from '../world/time'

/**
 * The list is cut to this length before draws the client already knows are removed. A client that
 * knows 8 of the latest 10 gets 2, and no older ones move up.
 */
const BROADCAST_LENGTH = 10
/**
 * By payment channel. A channel missing here is stored as an empty label.
 */
const PAY_WAYS: Record<string, string> = { wechat: '微信支付', alipay: '支付宝', yue: '余额支付' }

/**
 * A stock of 0 is falsy and leads to the refusal.
 */
const mustBeInStock = (box: Box) => stockOf(box) || refuse(400, '该盲盒已售罄')

const orders = orderType<{ box: Box; member: Member }>({
  prefix: 'X',
  billType: 'spending',
  // Checked again at payment, because other riders may have emptied the box since the order was
  // created.
  beforePay: ({ details }) => mustBeInStock(details.box),
  onPaid(order, { channel }, world) {
    const { id, details } = order
    const prize = drawPrize(world, details.box)
    // Added at the front, as the lists below filter and page the draws without sorting them.
    draws(world).unshift({ ...details, orderId: id, time: world.now, payWay: PAY_WAYS[channel] ?? '', prize })
    // The reward is converted to cents here. `goods` is a function because a picture's URL needs
    // an origin, which `onPaid` isn't given.
    payCommission(world, order, {
      kind: 2,
      cents: toCents(details.box.reward),
      goods: (origin) => [
        { image: goodsInfo(prize.goodsId, origin).logo, store_name: details.box.title, sku: '' },
      ],
    })
  },
  // The prize may still have to be claimed, which the order's own page doesn't offer.
  route: () => '/packageD/blind-box/my-mystery',
})

const boxOf = ({ world, data }: Call): Box =>
  boxes(world).find(({ id }) => id === Number(data.id)) ?? refuse(400, '盲盒不存在')

const boxRecord = ({ id, title, price, reward, slots }: Box, { origin }: Call) => ({
  id,
  title,
  price: price.toFixed(2),
  sale_back: reward,
  goods: slots.map(({ goodsId }) => goodsInfo(goodsId, origin)),
})

/**
 * Used for public lists, so the order number is shortened here; `orderRecord` adds the full one
 * for the owner.
 */
const winRecord = ({ orderId, box, member, prize }: Draw, { origin }: Call) => ({
  // Other members see only the end of the order number.
  id: orderId.slice(-6),
  goods_info: goodsInfo(prize.goodsId, origin),
  price: box.price.toFixed(2),
  user: { nickname: member.nickname, avatar_35: userRecord(member, origin).avatar_35 },
})

/**
 * Takes only the goods and the price from `winRecord`, leaving out its shortened id and the user.
 * The goods appear twice, at the top level and in `box_data`.
 */
function orderRecord(draw: Draw, call: Call) {
  const { goods_info, price } = winRecord(draw, call)
  return {
    ...deliveryRecord(draw.prize, call.now),
    order_id: draw.orderId,
    create_time_show: timeText(draw.time).slice(0, 16),
    pay_type: draw.payWay,
    price,
    goods_info,
    box_data: { goods_info },
  }
}

const ownDraws = ({ world, rider }: RiderCall) =>
  draws(world).filter(({ member }) => member.uid === rider.userId)

/**
 * Searches the rider's own draws only, so somebody else's order id gets the same answer as an
 * unknown one.
 */
const ownDraw = (call: RiderCall): Draw =>
  ownDraws(call).find(({ orderId }) => orderId === call.data.order_id) ?? refuse(400, '订单不存在')

/** The paid courses that the order's winner can still choose from. */
function coursesFor(call: RiderCall) {
  // A `goodsId` marks a goods prize, which can't be exchanged for a course.
  if (ownDraw(call).prize.goodsId) refuse(400, '该奖品不是课程')
  return columns.filter((column) => !column.is_free && !ownsColumn(call.world, call.rider.userId, column))
}

export default answers({
  'POST /agapi/box/categories': open(() => boxCategories),
  'POST /agapi/box/recommended': open((call) =>
    boxes(call.world)
      .slice(0, 2)
      .map((box) => boxRecord(box, call)),
  ),
  'POST /agapi/box/list': open((call) => {
    // A category of 0 lists all boxes.
    const wanted = asNumber(call.data.cate_id)
    const found = boxes(call.world).filter(({ category }) => !wanted || category === wanted)
    return rowsOfPage(found, call.data).map((box) => boxRecord(box, call))
  }),
  'POST /agapi/box/info': open((call) => boxRecord(boxOf(call), call)),
  'POST /agapi/box/seller': open(({ world, rider }) => ({
    is_seller: Number(isSeller(world, rider?.userId)),
  })),
  'POST /agapi/box/wins': open((call) =>
    rowsOfPage(
      draws(call.world).filter(({ prize }) => prize.goodsId),
      call.data,
    ).map((draw) => winRecord(draw, call)),
  ),
  'POST /agapi/box/draws': open((call) =>
    draws(call.world)
      .filter(({ box }) => box === boxOf(call))
      .slice(0, BROADCAST_LENGTH)
      .map((draw) => winRecord(draw, call))
      .filter(({ id }) => !asText(call.data.ids).split(',').includes(id)),
  ),

  'POST /agapi/box/create_order'(call) {
    const box = boxOf(call)
    const member = memberOf(call)
    const money = toCents(box.price)
    // This and the next check come before the order is created, so a refusal leaves no order
    // behind.
    mustBeInStock(box)
    requireShown(call.data, money)
    const { id } = orders.create(
      call.world,
      { uid: member.uid, title: box.title, price: { money } },
      { box, member },
    )
    return { orderId: id, title: box.title, money: moneyText(money), successTip: '手气不错，记得领取奖品' }
  },
  'POST /agapi/box/orders': (call) =>
    rowsOfPage(ownDraws(call), call.data).map((draw) => orderRecord(draw, call)),
  'POST /agapi/box/order': (call) => orderRecord(ownDraw(call), call),
  'POST /agapi/box/claim_goods': (call) => claimGoods(ownDraw(call).prize, call.data, call.world),
  'POST /agapi/box/receive': (call) => receive(ownDraw(call).prize, call.now),
  'POST /agapi/box/courses'(call) {
    // An empty keyword is contained in every name and so filters nothing.
    const found = coursesFor(call).filter(({ store_name }) => store_name.includes(asText(call.data.keyword)))
    const data = rowsOfPage(found, call.data).map((column) => ({
      ...columnRecord(column, call.origin),
      ot_price: listPriceOf(column),
      is_column: Number(column.type === 0),
    }))
    return { data, count: found.length }
  },
  'POST /agapi/box/claim_course'(call) {
    const { prize } = ownDraw(call)
    // Must stay ahead of the grant: `coursesFor` leaves out owned courses but still offers the
    // others, so without this test one prize could be exchanged repeatedly.
    if (prize.course) refuse(400, '奖品已领取')
    // Choosing from `coursesFor` also refuses free courses, courses already owned and orders that
    // won goods.
    const column =
      coursesFor(call).find(({ id }) => id === Number(call.data.column_id)) ?? refuse(400, '课程不存在')
    // Marks the prize as used, which is what the test above reads on the next attempt.
    prize.course = { id: column.id, time: call.now }
    grantColumn(call.world, call.rider.userId, column)
    return '领取成功'
  },
})

export const examples: Examples = {
  'packageD/blind-box/detail': [
    { query: { id: 72 } },
    { name: 'opened', query: { id: 71, orderId: SAMPLE_DRAWS.goods }, storage: { boxAmaze: '手气不错' } },
  ],
  'packageD/blind-box/create-order': { query: { orderId: SAMPLE_DRAWS.goods } },
  'packageD/blind-box/course-list': { query: { orderId: SAMPLE_DRAWS.course } },
  'packageD/blind-box/order-detail': { query: { orderId: SAMPLE_DRAWS.shipped } },
  'packageC/points-order/logistics': {
    // Takes the parcel number from the first draw whose prize has been claimed, or '' if there is
    // none.
    query: ({ world }) => ({
      ShipperCode: 'SD',
      order_sn: draws(world).find(({ prize }) => prize.claim)?.prize.claim?.parcel ?? '',
    }),
  },
}
