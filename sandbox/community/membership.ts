/*
 * Answers the membership endpoints: the plans and rights on offer, the rider's own purchases, and
 * the sale of a plan. Buying takes two calls in order: `confirm_order` stores the chosen plan
 * under a new key together with the rider's uid, and `create_order` trades that key for an order
 * made from the stored plan. Neither call extends the membership; that happens when the order
 * type's `onPaid` runs. A permanent membership stops a purchase both at confirmation and before
 * payment.
 */
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, open, refuse } from '../frame'
import { decipher } from '../world/community/cipher'
import { moneyText } from '../world/community/ledger'
import { products } from '../world/community/mall/catalog'
import { productCard } from '../world/community/mall/productRecords'
import { extendMembership, membershipOf, type Plan, plans } from '../world/community/memberships'
import { orderType, requireShown } from '../world/community/orders'
import { timeText } from '../world/time'
import { part, type World } from '../world/world'

/**
 * The position gives `id` and `sort`, so reordering the rows changes the ids that pages ask for. A
 * row with a url is sent with `jump` 1, one without with `jump` 2: the last row becomes id 4, sort
 * 3, jump 1.
 */
const rights: [alias: string, icon: string, text: string, url?: string][] = [
  ['商城会员价', 'label', '带有“会员价”标记的商品一律九折，可与优惠券、积分同时使用。'],
  ['会员专享款', 'wrapped-gift', '纪念 T 恤、车友会周边等专享商品，只有会员可以购买。'],
  ['会员课程', 'graduation-cap', '学堂里标有“会员”的课程，在会员有效期内按会员价学习。'],
  ['领券中心', 'admission-tickets', '', '领券中心||/packageB/coupon-page/coupon'],
]

/**
 * An `end` of Infinity marks a permanent membership, which further days could not prolong.
 */
function requireExtendable(world: World, uid: string): void {
  if (membershipOf(world, uid).end === Infinity) refuse(400, '您已是永久会员')
}

/**
 * The plan given to `create` comes back as `details` in `onPaid`, so the days added are those of
 * the plan that was ordered.
 */
const orders = orderType<Plan>({
  prefix: 'M',
  billType: 'membership',
  route: () => '/packageB/member/buy-record',
  // Checked again here because the rider may have become a permanent member between confirming and
  // paying, for instance through another order.
  beforePay: ({ uid }, world) => requireExtendable(world, uid),
  onPaid: ({ uid, details }, _, world) => extendMembership(world, uid, details),
})

/** By order key, what was confirmed and the order that was made of it. */
const confirmations = part(() => new Map<string, { uid: string; plan: Plan; orderId?: string }>())

export default answers({
  'GET /agapi/membership/get_membership_info'({ world, rider }) {
    // `||` rather than `??`, so that an `end` of 0 is refused as well.
    const end = membershipOf(world, rider.userId).end || refuse(400, '您还不是会员')
    // JSON has no Infinity, so a permanent membership is told by an empty time and status 1.
    // Otherwise milliseconds become whole seconds: 1700000000999 gives 1700000000.
    return end === Infinity ? { expire_time: '', status: 1 } : { expire_time: Math.floor(end / 1000) }
  },
  'GET /agapi/membership/get_item': open(({ world }) =>
    plans(world).map(({ id, name, cents, formerCents, days, is_recommend }) => ({
      id,
      name,
      selling_price: moneyText(cents),
      origin_price: moneyText(formerCents),
      is_recommend,
      finite: days < Infinity,
      status: true,
      is_show_origin: true,
    })),
  ),
  'GET /agapi/membership/get_right': open(({ origin }) =>
    rights.map(([alias, icon, text, url = ''], sort) => ({
      id: sort + 1,
      alias,
      sort,
      jump: url ? 1 : 2,
      url,
      icon: `${origin}/sandbox/pictures/portrait-${icon}.svg`,
      content: `<h3>${alias}</h3><p>${text}</p><p>会员有效期内自动生效，无需领取。</p>`,
    })),
  ),
  'GET /agapi/membership/get_agreement': open(() => ({
    name: '《会员服务协议》',
    content:
      '<h3>一、生效与期限</h3><p>会员权益自支付成功时起生效，到期后自动停止，不会自动续费。有效期内再次购买，期限顺延。</p><h3>二、使用</h3><p>会员权益仅限本人账号使用，不可转让。</p><h3>三、退款</h3><p>会员服务属于虚拟商品，开通后不支持退款。</p>',
  })),
  'GET /agapi/membership/get_setting': open(({ origin }) => ({
    name: '骑士会员',
    background: `${origin}/sandbox/pictures/scene-dusk-7.svg`,
    is_open: 1,
  })),
  'GET /agapi/membership/get_product': open(({ world, origin }) =>
    products(world)
      .filter(({ members }) => members)
      .map((product) => productCard(product, origin)),
  ),
  'GET /agapi/membership/get_history': ({ world, rider }) =>
    membershipOf(world, rider.userId).purchases.map(({ name, cents, time, isGift }, place, all) => ({
      id: all.length - place,
      item_name: name,
      price: moneyText(cents),
      create_time_format: timeText(time),
      get_way: isGift,
    })),
  'GET /agapi/membership/get_order': ({ world, rider }) =>
    orders
      .all(world)
      .filter(({ uid, status }) => uid === rider.userId && status === 'unpaid')
      .map(({ id, details, createdAt }) => ({
        id,
        item_name: details.name,
        price: moneyText(details.cents),
        create_time_format: timeText(createdAt),
      })),
  'POST /agapi/membership/confirm_order'(call) {
    // The id may arrive as text, hence Number. A missing one becomes NaN, which equals no id, and
    // is refused.
    const plan = plans(call.world).find(({ id }) => id === Number(call.data.id)) ?? refuse(400, '套餐不存在')
    requireExtendable(call.world, call.rider.userId)
    // Entries are added but not removed here, so the size yields a fresh key: with two stored, the
    // next is K3. Deleting entries would make keys repeat and overwrite others.
    const order_key = `K${confirmations(call.world).size + 1}`
    confirmations(call.world).set(order_key, { uid: call.rider.userId, plan })
    // The key goes out as plain text, whereas `create_order` deciphers the one it receives.
    return { item_info: { id: plan.id, selling_price: moneyText(plan.cents) }, order_key }
  },
  'POST /agapi/membership/create_order'({ world, rider, data }) {
    const confirmed = confirmations(world).get(decipher(asText(data.order_key)) ?? '')
    // One comparison covers both an unknown key and a key of another rider, as a missing
    // confirmation has an undefined uid.
    if (confirmed?.uid !== rider.userId) return refuse(400, '订单已失效，请重新购买')
    const { uid, plan } = confirmed
    requireShown(data, plan.cents)
    // An order is made only the first time. Sending the same key again returns the id of that
    // first order instead of making a second one.
    confirmed.orderId ??= orders.create(
      world,
      { uid, title: plan.name, price: { money: plan.cents } },
      plan,
    ).id
    return { order_id: confirmed.orderId }
  },
})

export const examples: Examples = {
  'packageB/member/rights-details': { query: { id: 1, name: '商城会员价' } },
  'packageB/member/buy-record': {
    // One purchase without a price and one at 1500 cents give the record page two different rows.
    prepare({ world, rider }) {
      extendMembership(world, rider.userId, { name: '体验会员', days: 7 })
      extendMembership(world, rider.userId, { name: '月度会员', days: 30, cents: 1500 })
    },
  },
}
