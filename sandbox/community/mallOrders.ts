/*
 * Takes a mall order from the quote through placing, receipt and review to refund or removal.
 * Prices are always quoted afresh from the request, and confirming and creating share that step,
 * so both apply the same checks. Later actions first fetch the order by its id together with the
 * stages in which they are allowed, and then write to its details. The stage is worked out from
 * the order and the current time, so it can move on between two requests.
 */
import { asList, asNumber, asText, type DataRecord } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { addresses } from '../world/community/addresses'
import { coupons } from '../world/community/coupons'
import { ledger, moneyText, toCents } from '../world/community/ledger'
import { pictureOf } from '../world/community/mall/catalog'
import { cart, removeFrom } from '../world/community/mall/marks'
import { orderRecord, type Stage, stageOf, traceOf, typeOf } from '../world/community/mall/orderRecords'
import { type MallOrder, ordersOf, placeOrder } from '../world/community/mall/orders'
import { planRecord, pointsEarned } from '../world/community/mall/prices'
import { productCard } from '../world/community/mall/productRecords'
import { quote, type Quote, requireAvailable } from '../world/community/mall/quote'
import { reviews } from '../world/community/mall/reviews'
import { members } from '../world/community/members'
import { requireShown } from '../world/community/orders'

/**
 * Both the choice offered to the rider and the list a refund request is checked against, so a
 * changed text applies to both.
 */
const REFUND_REASONS = ['不想要了', '尺寸不合适', '拍错了规格', '收货信息填错', '商品有瑕疵', '与描述不符']
const MAX_PICTURES = 4

/**
 * Asks only for a world and a rider, so that the example scenes below can use it as well as the
 * handlers.
 */
const allOrders = ({ world, rider }: Pick<RiderCall, 'world' | 'rider'>) => ordersOf(world, rider.userId)
/**
 * Removing an order only hides it from here. It still counts in `allOrders`, which availability,
 * the key lookup and the list of bought goods rely on.
 */
const listed = (call: RiderCall) => allOrders(call).filter(({ details }) => !details.isDeleted)
const isRefund = (order: MallOrder, now: number) => ['refunding', 'refunded'].includes(stageOf(order, now))
const picturesOf = ({ pics }: DataRecord) =>
  asList(pics)
    .map((path) => asText(path))
    .slice(0, MAX_PICTURES)

/** The requested order. If `stages` are given, it must be in one of them. */
function orderOf(call: RiderCall, ...stages: Stage[]): MallOrder {
  // Searches only the rider's own visible orders, so another rider's order or a removed one is
  // answered as not existing.
  const order = listed(call).find(({ id }) => id === call.data.uni) ?? refuse(400, '订单不存在')
  // Without stages the order is accepted in whatever state it is.
  if (stages.length && !stages.includes(stageOf(order, call.now))) refuse(400, '订单状态已变化，请刷新后再试')
  return order
}

function checkedQuote(call: RiderCall): Quote {
  const { world, rider, data } = call
  // Earlier unpaid and paid orders go into the availability check along with the new lines, so
  // what was already bought can count too. Removed orders are included; those with another status,
  // such as cancelled ones, are not.
  const earlier = allOrders(call).filter(({ status }) => status === 'unpaid' || status === 'paid')
  const quoted = quote(world, rider.userId, data)
  requireAvailable(
    world,
    rider.userId,
    quoted.lines,
    earlier.flatMap(({ details }) => details.lines),
  )
  return quoted
}

function confirmOrder(call: RiderCall) {
  const quoted = checkedQuote(call)
  // `deductibleCents` is what points could pay for and `deductionCents` what they do pay for, so
  // the switch can be offered while it is off. One point is worth one cent here: 250 cents
  // deductible means 250 points. A `couponId` of 0 means that no coupon is applied.
  return {
    cartInfo: quoted.lines.map(({ product, sku, count, price, plan }) => ({
      id: `${sku.unique}-${plan}`,
      productInfo: {
        image: pictureOf(product, call.origin, sku.paint),
        store_name: product.store_name,
        price_project: planRecord(price),
      },
      sku: sku.suk,
      realPrice: moneyText(price.cents),
      cart_num: count,
    })),
    priceGroup: {
      totalPrice: moneyText(quoted.goodsCents),
      vipPrice: moneyText(quoted.memberDiscountCents),
      storePostage: moneyText(quoted.postageCents),
    },
    couponList: quoted.usableCoupons.map((coupon) => coupons(call.world).heldRecord(coupon)),
    couponId: quoted.coupon?.id ?? 0,
    scoreSet: { score_on: quoted.deductibleCents ? '1' : '0', score_buy_name: '积分抵扣' },
    deduction: { points: quoted.deductibleCents, price: moneyText(quoted.deductibleCents) },
    useIntegral: quoted.deductionCents > 0,
    pay_price: moneyText(quoted.payCents),
    pay_integral: quoted.planPoints,
    integral_name: '积分',
  }
}

/**
 * The empty key is ruled out first, otherwise a request without a key could match an order stored
 * without one.
 */
const orderWithKey = (call: RiderCall) =>
  allOrders(call).find(({ details }) => details.key && details.key === call.data.key)

function createOrder(call: RiderCall) {
  const { world, rider, data } = call
  const address = addresses(world).find('mall', rider.userId, data.addressId) ?? refuse(400, '请选择收货地址')
  const quoted = checkedQuote(call)
  // Receives the request with the freshly quoted amounts before the order is placed, so a refusal
  // here leaves orders and cart untouched. Points are passed in hundredths, like money.
  requireShown(data, quoted.payCents, toCents(quoted.planPoints))
  const order = placeOrder(world, rider.userId, {
    ...quoted,
    key: asText(data.key),
    address,
    mark: asText(data.mark).slice(0, 150),
  })
  // Only the lines named in `cartIds` leave the cart, and only once the order exists.
  removeFrom(cart(world, rider.userId), ({ id }) => asText(data.cartIds).split(',').includes(id))
  return { order_id: order.id }
}

function review(call: RiderCall) {
  const { world, rider, data, now } = call
  // Only goods that have arrived can be reviewed. `reviewed` belongs to the order, so buying the
  // same product again allows another review.
  const { lines, reviewed } = orderOf(call, 'received', 'done').details
  // `unique` is the position of the line in the order. A missing value becomes -1, which matches
  // no line, instead of 0, which would pick the first.
  const place = asNumber(data.unique, -1)
  const { product, sku } = lines[place] ?? refuse(400, '商品不存在')
  if (reviewed.has(place)) refuse(400, '该商品已评价')
  const [star = 0, service = 0] = [data.goods_star, data.service_star].map((score) => asNumber(score))
  // Only whole scores from 1 to 5 pass; a missing score has become 0 and a half star is in no
  // list.
  if (![star, service].every((score) => [1, 2, 3, 4, 5].includes(score))) refuse(400, '请为商品和服务打分')
  const comment = asText(data.content).slice(0, 150) || refuse(400, '请填写评价内容')
  // Marked only after all the checks, so the rider can correct a refused review and send it again.
  reviewed.add(place)
  const author = members(world).of(rider)
  reviews(world).unshift({ product, author, star, comment, pics: picturesOf(data), suk: sku.suk, time: now })
  return { info: '评价成功' }
}

export default answers({
  'POST /ebapi/auth_api/confirm_order': confirmOrder,
  'POST /ebapi/auth_api/create_order': createOrder,
  'POST /ebapi/auth_api/find_order'(call) {
    const order = orderWithKey(call)
    // An empty record, not a refusal, tells the page that no order with this key was placed.
    return order ? orderRecord(order, call) : {}
  },

  /** `type` is a `_type`, or "refund"; without it all orders come. */
  'GET /ebapi/user_api/get_user_order_list'(call) {
    const { data, now } = call
    // "refund" covers refunds both requested and finished. The type "0" is a non-empty text and so
    // selects type 0 rather than all orders.
    const fits = (order: MallOrder) =>
      data.type === 'refund'
        ? isRefund(order, now)
        : !asText(data.type) || typeOf(order, now) === asNumber(data.type)
    return rowsOfPage(listed(call).filter(fits), data).map((order) => orderRecord(order, call))
  },
  'POST /ebapi/user_api/get_order_num'(call) {
    const count = (type: number) => listed(call).filter((order) => typeOf(order, call.now) === type).length
    return {
      non_payment: count(0),
      need_send_order: count(1),
      wait_order: count(2),
      need_evaluate_order: count(3),
      refund_order: count(-1),
    }
  },
  'POST /ebapi/user_api/get_buy_goods'(call) {
    // Collects the goods of paid orders, including removed ones. The set compares product objects,
    // so a product bought in several orders or sizes appears once.
    const lines = allOrders(call).flatMap(({ status, details }) => (status === 'paid' ? details.lines : []))
    const bought = [...new Set(lines.map(({ product }) => product))]
    return rowsOfPage(bought, call.data).map((product) => productCard(product, call.origin))
  },
  'GET /ebapi/user_api/express': (call) => traceOf(orderOf(call), call.now),

  'POST /ebapi/user_api/cancel_order'(call) {
    // An order already cancelled is accepted too, so one that lapsed or was cancelled meanwhile
    // does not end in an error.
    orderOf(call, 'unpaid', 'cancelled').cancel()
    return { info: '订单已取消' }
  },
  'POST /ebapi/user_api/user_take_order'(call) {
    const { id, uid, details } = orderOf(call, 'shipped')
    details.receivedAt = call.now
    // Points are reckoned on the price of the goods alone and converted to hundredths, the unit of
    // the ledger. If nothing was earned, no entry is written.
    const earned = toCents(pointsEarned(details.goodsCents))
    if (earned)
      ledger(call.world)
        .of(uid)
        .credit('score', earned, { type: 'income', info: '购物赠送积分', orderId: id })
    return { info: '已确认收货' }
  },
  'POST /ebapi/user_api/user_remove_order'(call) {
    // Orders still under way cannot be removed, because the rider would lose sight of them.
    orderOf(call, 'done', 'cancelled', 'refunded').details.isDeleted = true
    return { info: '订单已删除' }
  },
  'POST /ebapi/user_api/user_comment_product': review,

  'GET /ebapi/user_api/get_refund_reason': () => REFUND_REASONS.map((title) => ({ title })),
  'POST /ebapi/user_api/apply_order_refund'(call) {
    const { data, now } = call
    const { details } = orderOf(call, 'packing', 'shipped', 'received')
    // The reason must equal an offered text exactly; free wording belongs in `desc`, which is cut
    // to 100 characters.
    const reason = REFUND_REASONS.find((entry) => entry === data.reason) ?? refuse(400, '请选择退款原因')
    details.refund = {
      reason,
      explain: asText(data.desc).slice(0, 100),
      pics: picturesOf(data),
      askedAt: now,
    }
    return { info: '退款申请已提交' }
  },
})

/**
 * Looks the order up when the scene is built, since stages depend on the world's time and a fixed
 * id could be in the wrong one. `unique` 0 picks the first line, for the review page.
 */
const orderAt = (stage: Stage) => (scene: Scene) => ({
  id: allOrders(scene).find((order) => stageOf(order, scene.world.now) === stage)?.id ?? '',
  unique: 0,
})

export const examples: Examples = {
  'packageB/order/createOrder': [
    { from: 'packageB/cart/cart', taps: ['cart.checkOut'] },
    {
      name: 'a flash sale',
      query: { productId: 1023, unique: '1023-0', num: 1, secKillId: 11 },
      account: '13800000002',
    },
  ],
  'packageB/order/detail': [{ query: orderAt('shipped') }, { name: 'received', query: orderAt('received') }],
  'packageB/order/returnDetail': { query: orderAt('refunded') },
  'packageB/order/orderReturn': { query: orderAt('shipped') },
  'packageB/logistics/logistics': { query: orderAt('received') },
  'packageB/evaluate/add': { query: orderAt('received') },
}
