/*
 * Builds what the shop pages show of a product: the card in a list, the card of an offer and the
 * detail page. All three draw on `prices`, or on the same price plans, so that cards and details
 * agree. An optional offer replaces the usual prices throughout.
 */
import { renderSVG } from 'uqr'
import type { Call } from '../../../frame'
import { VIEW_COUNT } from '../drawing/goods'
import { moneyText } from '../ledger'
import { hasMembership } from '../memberships'
import { pictureOf, type Product, type Sku, stockOf } from './catalog'
import { favourites } from './marks'
import type { Offer } from './offers'
import { commissionCents, planRecord, plansOf, pointsEarned, reduced } from './prices'
import { reviewRecord, reviewsOf } from './reviews'

/**
 * Name, icon and explanation. The postage terms repeat the constants in the quote as text, so
 * change both together.
 */
const SERVICES = [
  ['7天无理由', 'package', '签收后 7 天内，不影响二次销售即可退货。'],
  ['假一赔三', 'shield', '全部来自品牌方或原厂，支持查验。'],
  ['满99包邮', 'delivery-truck', '未满 99 元的订单收取 8 元运费。'],
]

/**
 * The member price is that of the first SKU paid in money alone, while the stock is the total of
 * all SKUs.
 */
export function productCard(product: Product, origin: string) {
  const { id, store_name, price, ot_price, sales, members, skus } = product
  const image = pictureOf(product, origin)
  return {
    id,
    store_name,
    image,
    image_150: image,
    price,
    ot_price,
    sales,
    stock: stockOf(product),
    member_price: moneyText(plansOf(product, skus[0])[0].memberCents),
    is_member_goods: Number(members === 'only'),
    is_member_discount: Number(members === 'discount'),
  }
}

function prices(product: Product, sku: Sku, offer?: Offer) {
  // An offer has no member price, points plan or commission, so those fields are left out. At a
  // share of 0.75, 12900 cents become 9675, rounded to 9700, a whole number of yuan.
  if (offer) return { price: moneyText(reduced(sku.cents, offer.share)), old_price: moneyText(sku.cents) }
  const plans = plansOf(product, sku)
  return {
    price: moneyText(sku.cents),
    old_price: moneyText(sku.listCents),
    member_price: moneyText(plans[0].memberCents),
    strip_num: commissionCents(sku.cents) / 100,
    price_project: { item: plans.map(planRecord) },
  }
}

/**
 * `id` is the offer's, not the product's. Sales and stock are the product's own, as an offer has
 * no separate supply.
 */
export function offerCard(offer: Offer, origin: string) {
  const { id, product } = offer
  const { price, old_price } = prices(product, product.skus[0], offer)
  const { image, sales, stock } = productCard(product, origin)
  return { id, title: product.store_name, image, price, product_price: old_price, sales, stock }
}

const customerService = (origin: string) => ({
  site_service_avatar: `${origin}/sandbox/pictures/portrait-woman-mechanic.svg`,
  site_service_nickname: '小岚',
  site_service_identity: '岚峰商城客服',
  site_service_introduce: '尺码、适配、售后都可以问我，每天 9:00 到 21:00 在线。',
  service_code: `data:image/svg+xml,${encodeURIComponent(renderSVG('tel:4008000500'))}`,
  shop_phone: '400-800-0500',
})

/** With an offer, at its prices. */
export function productDetail(product: Product, call: Call, offer?: Offer) {
  const { world, origin, rider } = call
  // Two fields go out under other names below. The rest is spread over the card, replacing its
  // prices.
  const { old_price, strip_num, ...own } = prices(product, product.skus[0], offer)
  const all = reviewsOf(world, product)
  const picture = (view: number) => pictureOf(product, origin, '', view)
  // Later spreads win: card, then prices, then cleared member flags for an offer. A `cart_limit`
  // of 0 means no limit, and an offer's limit goes before the product's. `userCollect` skips paid
  // columns, whose ids may equal a product's. Without reviews the divisor is 1, so `replyChance`
  // is 0 and not NaN.
  return {
    ...productCard(product, origin),
    ...own,
    ...(offer && { is_member_goods: 0, is_member_discount: 0 }),
    ot_price: old_price,
    seller_back: strip_num,
    slider_image: Array.from({ length: VIEW_COUNT }, (_, view) => picture(view)),
    description: `<p>${product.info}</p><p><img src="${picture(1)}"></p><p>上架前由车队实测一千公里。工作日 16 点前下单，当天发出，<a href="/packageA/set/contact">拿不准就问客服</a>。</p><p><img src="${picture(2)}"></p>`,
    give_integral: pointsEarned(product.skus[0].cents),
    fsales: product.sales,
    browse: product.browse,
    cart_limit: offer?.limit ?? product.limit ?? 0,
    skuList: product.groups,
    skus: product.skus.map((sku) => ({
      unique: sku.unique,
      suk: sku.suk,
      stock: sku.stock,
      image: sku.paint && pictureOf(product, origin, sku.paint),
      ...prices(product, sku, offer),
    })),
    services: SERVICES.map(([name, icon, explain], place) => ({
      id: place + 1,
      name,
      explain,
      icon: `${origin}/sandbox/pictures/portrait-${icon}.svg`,
    })),
    userCollect:
      rider && favourites(world, rider.userId).some(({ pid, is_zg }) => !is_zg && pid === product.id),
    is_member: hasMembership(world, rider?.userId),
    replyData: {
      count: all.length,
      replyChance: Math.round((reviewsOf(world, product, 1).length / (all.length || 1)) * 100),
      list: all.slice(0, 2).map((review) => reviewRecord(review, call)),
    },
    customer_service: customerService(origin),
  }
}
