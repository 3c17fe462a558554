/*
 * Works out what a purchase costs and whether it is allowed, without changing stock, coupons or
 * points. `quote` resolves the offer, then the items from the cart or the request, then prices,
 * coupon, points and postage, each step building on the one before. `requireAvailable` is a
 * separate check of membership, stock and limits, to be run before the order is placed.
 */
import { asFlag, asNumber, asText, type DataRecord } from '@/kit/data'
import { refuse } from '../../../frame'
import type { World } from '../../world'
import { coupons, type HeldCoupon } from '../coupons'
import { ledger, toUnits } from '../ledger'
import { hasMembership } from '../memberships'
import { productOf, products } from './catalog'
import { cart } from './marks'
import {
  type FlashSale,
  flashSaleOf,
  type GroupBuy,
  groupBuyOf,
  requirePlace,
  type Team,
  teamOf,
} from './offers'
import { type Item, planOf, type PricePlan, reduced } from './prices'

export interface QuotedLine extends Item {
  price: PricePlan
}

/** What a purchase costs. Amounts are in cents, points are whole. */
export interface Quote {
  lines: QuotedLine[]
  flashSale?: FlashSale
  /**
   * Without a `team`, paying opens a new one.
   */
  groupBuy?: GroupBuy
  team?: Team
  usableCoupons: HeldCoupon[]
  coupon?: HeldCoupon
  /**
   * Before the member discount, at the chosen plan or offer price.
   */
  goodsCents: number
  memberDiscountCents: number
  couponCents: number
  /** What points could take off, and what they do. A point is worth a cent. */
  deductibleCents: number
  deductionCents: number
  postageCents: number
  payCents: number
  /** Points that are part of the price. */
  planPoints: number
}

/**
 * The service text on the product page states both postage amounts.
 */
const FREE_POSTAGE_FROM_CENTS = 9900
const POSTAGE_CENTS = 800
const MAX_DEDUCTED_SHARE = 0.1

export const sum = <Entry>(list: Entry[], of: (entry: Entry) => number): number =>
  list.reduce((total, entry) => total + of(entry), 0)

/**
 * Refuses 0, negative numbers and fractions.
 */
export function countOf(value: unknown): number {
  const count = asNumber(value)
  return Number.isInteger(count) && count > 0 ? count : refuse(400, '购买数量有误')
}

export function itemOf(world: World, { productId, unique, num, plan }: DataRecord): Item {
  const product = productOf(products(world), productId)
  // A product with specifications needs a matching `unique`; one without has a single SKU, and
  // whatever was sent is ignored.
  const sku = product.groups.length ? product.skus.find((entry) => entry.unique === unique) : product.skus[0]
  return {
    product,
    sku: sku ?? refuse(400, '请选择商品规格'),
    count: countOf(num),
    plan: product.planPoints && asNumber(plan) === 1 ? 1 : 0,
  }
}

/** Refuses the request unless this member may have all these items. `earlier` are those they have bought before. */
export function requireAvailable(world: World, uid: string, items: Item[], earlier: Item[] = []): void {
  for (const { product, sku } of items) {
    const { store_name, members, limit = Infinity } = product
    if (members === 'only' && !hasMembership(world, uid)) refuse(400, `${store_name}仅限会员购买`)
    // The same SKU may come twice, once for each price plan. Two lines of 2 against a stock of 3
    // make 4 and are refused, though each alone would pass.
    if (sum(items, (item) => (item.sku === sku ? item.count : 0)) > sku.stock)
      refuse(400, `${store_name}库存不足`)
    // The limit covers all SKUs of the product. With a limit of 3, 2 bought earlier and 2 now are
    // refused.
    const total = sum([...items, ...earlier], (item) => (item.product === product ? item.count : 0))
    if (total > limit) refuse(400, `${store_name}每人限购${limit}件`)
  }
}

function requireRunning({ start, end }: FlashSale, now: number): void {
  // The end is exclusive, so back-to-back sessions never overlap.
  if (now < start || now >= end) refuse(400, now < start ? '秒杀尚未开始' : '秒杀已结束')
}

function offerOf(
  world: World,
  uid: string,
  data: DataRecord,
): Pick<Quote, 'flashSale' | 'groupBuy' | 'team'> {
  // A flash sale goes before a group buy if both are given.
  if (data.secKillId) {
    const flashSale = flashSaleOf(world, data.secKillId)
    requireRunning(flashSale, world.now)
    return { flashSale }
  }
  if (!data.combinationId) return {}
  const team = data.pinkId ? teamOf(world, data.pinkId) : undefined
  if (team) requirePlace(team, uid, world.now)
  // The team's own offer counts, whatever `combinationId` says.
  return { groupBuy: team?.offer ?? groupBuyOf(world, data.combinationId), team }
}

function itemsOf(world: World, uid: string, data: DataRecord): Item[] {
  if (!data.cartIds) return [itemOf(world, data)]
  // A repeated id counts once. The search is confined to this member's cart.
  return [...new Set(asText(data.cartIds).split(','))].map(
    (id) =>
      cart(world, uid).find((line) => line.id === id) ?? refuse(400, '购物车中的商品已变动，请重新结算'),
  )
}

/** Flash sales and group buys take neither coupons nor member discounts. */
export function quote(world: World, uid: string, data: DataRecord): Quote {
  const offers = offerOf(world, uid, data)
  const offer = offers.flashSale ?? offers.groupBuy
  const lines = itemsOf(world, uid, data).map((item): QuotedLine => {
    if (!offer) return { ...item, price: planOf(item) }
    if (item.product !== offer.product) refuse(400, '该商品不参加此活动')
    if (item.count > offer.limit) refuse(400, `每次限购${offer.limit}件`)
    const cents = reduced(item.sku.cents, offer.share)
    // Equal prices make the member discount zero, and no points are asked, whatever plan was
    // chosen.
    return { ...item, price: { cents, memberCents: cents, points: 0 } }
  })
  if (offer && lines.length > 1) refuse(400, '活动商品请单独结算')

  const goodsCents = sum(lines, ({ price, count }) => price.cents * count)
  const ownCents = hasMembership(world, uid)
    ? sum(lines, ({ price, count }) => price.memberCents * count)
    : goodsCents
  const usableCoupons = offer ? [] : coupons(world).usable('mall', uid, ownCents)
  // An id that isn't usable here gives no coupon and no error.
  const coupon = usableCoupons.find(({ id }) => id === Number(data.couponId))
  const couponCents = Math.min(coupon?.offer.cents ?? 0, ownCents)

  const planPoints = sum(lines, ({ price, count }) => price.points * count)
  // Points that are part of the price are set aside first; just the rest may be used as a
  // deduction.
  const sparePoints = Math.floor(toUnits(ledger(world).of(uid).balance('score'))) - planPoints
  if (sparePoints < 0) refuse(400, '积分不足')
  // For 18000 cents less a coupon of 2000, a tenth of 16000 allows 1600 points. With 500 to spare,
  // it is 500.
  const deductibleCents = Math.min(sparePoints, Math.floor((ownCents - couponCents) * MAX_DEDUCTED_SHARE))
  const deductionCents = asFlag(data.useIntegral) ? deductibleCents : 0
  // Judged before coupon and points, so using them can't bring postage back.
  const postageCents = ownCents < FREE_POSTAGE_FROM_CENTS ? POSTAGE_CENTS : 0

  return {
    ...offers,
    lines,
    usableCoupons,
    coupon,
    goodsCents,
    memberDiscountCents: goodsCents - ownCents,
    couponCents,
    deductibleCents,
    deductionCents,
    postageCents,
    payCents: ownCents - couponCents - deductionCents + postageCents,
    planPoints,
  }
}
