/*
 * Shows and changes the rider's shopping cart. The handlers work directly on the array that the
 * world keeps for the rider, so changes to it or its lines last beyond the request. Additions and
 * new counts must pass the availability check before anything is written.
 */
import { asText } from '@/kit/data'
import { answers, refuse, type RiderCall } from '../frame'
import { moneyText } from '../world/community/ledger'
import { pictureOf } from '../world/community/mall/catalog'
import { cart, type CartLine, cartLineId, removeFrom } from '../world/community/mall/marks'
import { settle } from '../world/community/mall/orders'
import { planOf } from '../world/community/mall/prices'
import { countOf, itemOf, requireAvailable } from '../world/community/mall/quote'
import { hasMembership } from '../world/community/memberships'

const linesOf = ({ world, rider }: RiderCall) => cart(world, rider.userId)

function lineRecord(line: CartLine, { world, rider, origin }: RiderCall) {
  const { id, product, sku, count } = line
  // The plan gives both prices, and membership picks one. Points are appended to the size text:
  // "XL" with 200 points reads "XL 另付 200 积分", while 0 points is filtered out.
  const { cents, memberCents, points } = planOf(line)
  return {
    id,
    productInfo: {
      id: product.id,
      image: pictureOf(product, origin, sku.paint),
      store_name: product.store_name,
    },
    sku: [sku.suk, points && `另付 ${points} 积分`].filter(Boolean).join(' '),
    cart_num: count,
    cart_limit: product.limit ?? 0,
    truePrice: moneyText(hasMembership(world, rider.userId) ? memberCents : cents),
    trueStock: sku.stock,
  }
}

export default answers({
  'GET /ebapi/auth_api/get_cart_list'(call) {
    settle(call.world)
    return linesOf(call).map((line) => lineRecord(line, call))
  },
  'POST /ebapi/auth_api/set_cart'(call) {
    const item = itemOf(call.world, call.data)
    const id = cartLineId(item)
    const lines = linesOf(call)
    // Adding something already in the cart raises its count: 2 there and 3 more make 5, and
    // availability is checked for 5. The old line is then replaced by the new one at the top.
    const line = { ...item, id, count: item.count + (lines.find((entry) => entry.id === id)?.count ?? 0) }
    requireAvailable(call.world, call.rider.userId, [line])
    removeFrom(lines, (entry) => entry.id === id)
    lines.unshift(line)
    return { cartId: id }
  },
  'POST /ebapi/auth_api/change_cart_num'(call) {
    const line =
      linesOf(call).find(({ id }) => id === call.data.cartId) ?? refuse(400, '该商品已不在购物车中')
    const count = countOf(call.data.cartNum)
    // Checks a copy with the new count, so a refusal leaves the line as it was.
    requireAvailable(call.world, call.rider.userId, [{ ...line, count }])
    line.count = count
    return { info: '修改成功' }
  },
  'POST /ebapi/auth_api/remove_cart'(call) {
    removeFrom(linesOf(call), ({ id }) => asText(call.data.ids).split(',').includes(id))
    return { info: '删除成功' }
  },
})
