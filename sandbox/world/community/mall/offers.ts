import { refuse } from '../../../frame'
import { HOUR, MINUTE } from '../../time'
import { part, type World } from '../../world'
import { members } from '../members'
import { type Product, productOf, products } from './catalog'

/** A product at a share of its usual price. */
export interface Offer {
  id: number
  product: Product
  share: number
  /** The most that one purchase may take. */
  limit: number
}

export interface FlashSale extends Offer {
  start: number
  end: number
}

const SESSION_MS = 2 * HOUR
const FLASH_GOODS = [
  [1011, 1020, 1024, 1033],
  [1023, 1002, 1010, 1028],
  [1019, 1029, 1013, 1004],
]

/** Sessions follow each other for ever. Number 1 runs when the mall is first visited. */
const firstSessionStart = part(({ now }) => Math.floor(now / HOUR) * HOUR - SESSION_MS)

export const currentSession = (world: World): number =>
  Math.floor((world.now - firstSessionStart(world)) / SESSION_MS)

export function flashSales(world: World, session: number): FlashSale[] {
  const start = firstSessionStart(world) + session * SESSION_MS
  return (FLASH_GOODS[session % FLASH_GOODS.length] ?? []).map((productId, place) => ({
    id: session * 10 + place + 1,
    product: productOf(products(world), productId),
    share: 0.6,
    limit: 1 + (place % 2),
    start,
    end: start + SESSION_MS,
  }))
}

export const flashSaleOf = (world: World, id: unknown): FlashSale =>
  flashSales(world, Math.floor(Number(id) / 10)).find((sale) => sale.id === Number(id)) ??
  refuse(400, '秒杀活动不存在')

export interface GroupBuy extends Offer {
  people: number
}

export const groupBuys = part((world) =>
  [
    [1015, 2],
    [1021, 3],
    [1030, 2],
    [1018, 3],
    [1016, 7],
  ].map(([productId, people = 2], place): GroupBuy => ({
    id: place + 1,
    product: productOf(products(world), productId),
    share: 0.75,
    limit: 2,
    people,
  })),
)

export const groupBuyOf = (world: World, id: unknown): GroupBuy =>
  groupBuys(world).find((offer) => offer.id === Number(id)) ?? refuse(400, '拼团商品不存在')

export interface Team {
  id: number
  offer: GroupBuy
  /** Those who have paid, the founder first. */
  uids: string[]
  end: number
  filledAt?: number
}

const TEAM_MS = 24 * HOUR

/** Other members have opened a team for every offer but the first. */
export const teams = part((world) => {
  const uids = members(world).all.map(({ uid }) => uid)
  return groupBuys(world)
    .slice(1)
    .map((offer, place): Team => ({
      id: place + 1,
      offer,
      uids: uids.slice(-20 + place * 3).slice(0, Math.min(offer.people - 1, 4)),
      end: world.now + TEAM_MS - (place + 1) * 197 * MINUTE,
    }))
})

export const teamOf = (world: World, id: unknown): Team =>
  teams(world).find((team) => team.id === Number(id)) ?? refuse(400, '该团不存在')

export function teamState({ filledAt, end }: Team, now: number): 'full' | 'lapsed' | 'running' {
  if (filledAt) return 'full'
  return end <= now ? 'lapsed' : 'running'
}

/** Refuses the request unless the member can take a place. */
export function requirePlace(team: Team, uid: string, now: number): void {
  if (team.uids.includes(uid)) refuse(400, '您已在该团中')
  if (teamState(team, now) !== 'running') refuse(400, '该团已结束')
}

/** Opens a new team if none is given. */
export function joinTeam(world: World, offer: GroupBuy, uid: string, team?: Team): Team {
  const joined = team ?? { id: teams(world).length + 1, offer, uids: [], end: world.now + TEAM_MS }
  if (!team) teams(world).push(joined)
  if (joined.uids.push(uid) === offer.people) joined.filledAt = world.now
  return joined
}
