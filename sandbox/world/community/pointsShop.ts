/*
 * Offers goods and vouchers for points, cash or both, and carries their orders from placement to
 * receipt. `pointsGoods` joins the price rows to the mall's goods and appends the vouchers.
 * `placePointsOrder` checks stock and score, then creates an order whose details refer to the
 * goods entry itself. The hooks of `pointsOrders` check again just before payment, and afterwards
 * change the stock and sales of that entry and hand over a code or a parcel. `stageOf` derives
 * what a buyer sees from the status, the parcel and the clock.
 */
import { refuse } from '../../frame'
import { MINUTE } from '../time'
import { part, type World } from '../world'
import type { Address } from './addresses'
import { goods } from './goods'
import { ledger, toCents } from './ledger'
import { sendReceipt } from './notices'
import { type Order, orderType } from './orders'
import { type Parcel, sendParcel } from './parcels'

/** `type` 1 lists one card in a line, 2 two. */
export const POINTS_COLUMNS = [
  { id: 1, name: '骑行好物', type: 2 },
  { id: 2, name: '保养用品', type: 1 },
  { id: 3, name: '卡券福利', type: 2 },
]

/** [column, goods of the mall, points, yuan, postage, stock] */
const things: [number, number, number, number, number, number][] = [
  [1, 1033, 280, 0, 0, 86],
  [1, 1034, 150, 0, 6, 240],
  [1, 1031, 200, 19.9, 0, 64],
  [1, 1005, 380, 0, 0, 120],
  [1, 1015, 400, 49, 8, 35],
  [1, 1004, 690, 0, 0, 42],
  [1, 1020, 300, 39, 0, 58],
  [1, 1014, 600, 0, 8, 27],
  [1, 1002, 800, 69, 0, 19],
  [1, 1023, 0, 59, 0, 73],
  [1, 1013, 1200, 0, 0, 0],
  [1, 1001, 6800, 0, 0, 3],
  [2, 1010, 520, 0, 0, 96],
  [2, 1011, 180, 19, 0, 110],
  [2, 1025, 300, 45, 8, 150],
  [2, 1016, 1300, 0, 0, 22],
  [2, 1029, 600, 79, 0, 31],
]

/** [name, picture, points, form of the code, sentence] */
const vouchers: [string, string, number, 'text' | 'picture', string][] = [
  ['门店精洗一次', 'bubbles', 120, 'picture', '到任意岚峰门店出示二维码即可，含链条清洁。'],
  ['20 元加油券', 'fuel-pump', 260, 'text', '在合作加油站的小程序里输入兑换码，满 50 元可用。'],
  ['云顶山咖啡一杯', 'hot-beverage', 90, 'picture', '山顶车友驿站，美式或拿铁任选。'],
  ['赛道日体验券', 'chequered-flag', 2400, 'text', '含一节教练带跑，请提前三天凭兑换码预约。'],
]

export interface PointsGoods {
  id: number
  column: number
  store_name: string
  picture: string
  info: string
  points: number
  cashCents: number
  postageCents: number
  stock: number
  sales: number
  /** Virtual goods are handed over as a code in this form. */
  code?: 'text' | 'picture'
}

/**
 * A row whose goods id isn't in the mall's list yields no entry, and no error either.
 */
export const pointsGoods = part((world): PointsGoods[] => {
  const random = world.random('points shop')
  const all = [
    ...things.flatMap(([column, goodsId, points, yuan, postage, stock]) =>
      goods
        .filter(({ id }) => id === goodsId)
        .map(({ store_name, picture, info }) => ({
          ...{ column, store_name, picture, info, points, stock },
          cashCents: toCents(yuan),
          postageCents: toCents(postage),
        })),
    ),
    ...vouchers.map(([store_name, picture, points, code, info]) => ({
      ...{ store_name, picture, points, code, info },
      ...{ column: 3, cashCents: 0, postageCents: 0, stock: 500 },
    })),
  ]
  // Ids follow the position in the joined list, so new rows belong at the end of it: with all 17
  // goods found, the first voucher is 3018, and one more row in `things` would make it 3019.
  return all.map((entry, place) => ({ ...entry, id: 3001 + place, sales: random.whole(12, 480) }))
})

/**
 * Takes an id as a request sends it: "3001" and 3001 find the same entry, and what isn't a number
 * matches none and is refused.
 */
export const pointsGoodsOf = (world: World, id: unknown): PointsGoods =>
  pointsGoods(world).find((entry) => entry.id === Number(id)) ?? refuse(400, '商品不存在或已下架')

interface Exchange {
  goods: PointsGoods
  mark: string
  address?: Address
  parcel?: Parcel
  code?: string
}

export type PointsOrder = Order<Exchange>

const PAY_WITHIN_MS = 30 * MINUTE
const SHIPPED_AFTER_MS = MINUTE

/**
 * The part paid in money, apart from the points: goods 1015 cost 49 yuan plus 8 postage, so 5700
 * cents.
 */
export const cashDueCents = ({ cashCents, postageCents }: PointsGoods): number => cashCents + postageCents

/**
 * Nothing rewrites the status here when the time is up: the order stays "unpaid", and `beforePay`
 * and `stageOf` each ask this instead. At exactly 30 minutes it can still be paid.
 */
const hasLapsed = ({ status, createdAt }: PointsOrder, now: number) =>
  status === 'unpaid' && now - createdAt > PAY_WITHIN_MS

function requireStock({ stock }: PointsGoods): void {
  if (!stock) refuse(400, '该商品已兑完')
}

export const pointsOrders = orderType<Exchange>({
  prefix: 'J',
  billType: 'spending',
  route: ({ id }) => `/packageC/points-order/detail?id=${id}`,
  // Placing an order reserves nothing, so the last piece may have gone to another buyer since. The
  // stock is therefore checked a second time.
  beforePay(order, { now }) {
    if (hasLapsed(order, now)) refuse(400, '订单已关闭')
    requireStock(order.details.goods)
  },
  onPaid({ id, uid, details }, _, world) {
    details.goods.stock--
    details.goods.sales++
    // A voucher gets a code drawn from a generator seeded with the order's id, and no parcel;
    // `stageOf` relies on that to call it done as soon as it is paid.
    if (details.goods.code) details.code = `LF${world.random(id).digits(10)}`
    else details.parcel = sendParcel(world, world.now + SHIPPED_AFTER_MS)
    const content = `你已兑换“${details.goods.store_name}”。`
    sendReceipt(world, { uid }, { title: '兑换成功', content, route: 'shop_order' })
  },
})

/** Takes nothing yet: points, cash and stock move together when the order is paid. */
export function placePointsOrder(world: World, uid: string, exchange: Exchange): PointsOrder {
  const { goods } = exchange
  // Points are counted in hundredths like money, so 280 points become 28000 before the ledger
  // compares them.
  const [money, cents] = [cashDueCents(goods), toCents(goods.points)]
  requireStock(goods)
  ledger(world).of(uid).require('score', cents)
  // With cash due, money is the price and the points go beside it: goods 1034 cost 6 yuan of
  // postage and 150 points. Goods 1023 cost 59 yuan and leave `points` undefined. Without cash, as
  // with goods 1033, the score itself is the price.
  const cost = money
    ? { price: { money }, points: cents ? ({ kind: 'score', cents } as const) : undefined }
    : { price: { score: cents } }
  return pointsOrders.create(world, { uid, title: `积分兑换：${goods.store_name}`, ...cost }, exchange)
}

/**
 * A status other than "paid" or "unpaid" counts as closed, and so does an unpaid order that has
 * lapsed. The parcel matters only after that; it turns from packing to shipped at the very moment
 * of `sentAt`.
 */
export function stageOf(order: PointsOrder, now: number) {
  const { parcel } = order.details
  if (order.status !== 'paid')
    return order.status === 'unpaid' && !hasLapsed(order, now) ? 'unpaid' : 'closed'
  if (!parcel || parcel.receivedAt) return 'done'
  return now < parcel.sentAt ? 'packing' : 'shipped'
}
