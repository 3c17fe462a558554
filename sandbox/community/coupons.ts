/*
 * Builds the same three coupon handlers for each scope under its own base path, then merges them
 * into one table. Offers and held coupons come from the call's world, and scope keeps the two sets
 * apart.
 */
import { type Answers, answers, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { coupons, type Scope } from '../world/community/coupons'

function scopeAnswers(scope: Scope, base: `/${string}`): Answers {
  const held = ({ world, rider }: RiderCall) => coupons(world).of(scope, rider.userId)

  function receive(call: RiderCall) {
    const all = coupons(call.world)
    const offer =
      all.offers.find((entry) => entry.scope === scope && entry.id === Number(call.data.id)) ??
      refuse(400, '优惠券不存在')
    // Both checks precede the decrement, so a refusal uses up no coupon. Holding is judged by the
    // identity of the offer object, which allows one coupon per offer and rider.
    if (held(call).some((coupon) => coupon.offer === offer)) refuse(400, '您已领取过该优惠券')
    if (!offer.left) refuse(400, '优惠券已领完')
    offer.left--
    all.give(call.rider.userId, offer)
    return { info: '领取成功' }
  }

  return {
    [`GET ${base}/get_issue_coupon_list`]: open(({ world, rider, data }) =>
      rowsOfPage(coupons(world).offerRecords(scope, rider?.userId), data),
    ),
    [`POST ${base}/user_get_coupon`]: receive,
    [`GET ${base}/get_use_coupons`]: (call: RiderCall) =>
      held(call).map((coupon) => coupons(call.world).heldRecord(coupon)),
  }
}

export default answers({
  ...scopeAnswers('mall', '/ebapi/coupons_api'),
  ...scopeAnswers('columns', '/columnapi/coupons_api'),
})
