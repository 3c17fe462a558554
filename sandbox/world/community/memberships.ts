/*
 * Keeps, for each uid, when a membership ends and what was bought or given. Extending changes the
 * record that the lookup hands out, and a membership counts only while its end is later than now.
 */
import { DAY } from '../time'
import { part, type World } from '../world'

export interface Plan {
  id: number
  name: string
  cents: number
  formerCents: number
  /** Infinity for a permanent membership. */
  days: number
  is_recommend: number
}

export const plans = part((): Plan[] => [
  { id: 1, name: '月度会员', cents: 1500, formerCents: 2000, days: 30, is_recommend: 0 },
  { id: 2, name: '年度会员', cents: 12_800, formerCents: 18_000, days: 365, is_recommend: 1 },
  { id: 3, name: '永久会员', cents: 39_900, formerCents: 59_900, days: Infinity, is_recommend: 2 },
])

interface Membership {
  /** 0 for someone who never had one. */
  end: number
  /** The newest first. */
  purchases: { name: string; cents: number; time: number; isGift: boolean }[]
}

const all = part(() => new Map<string, Membership>())

/**
 * Stores the empty record on the first lookup, so that a caller's changes to it last.
 */
export function membershipOf(world: World, uid: string): Membership {
  const membership = all(world).get(uid) ?? { end: 0, purchases: [] }
  all(world).set(uid, membership)
  return membership
}

export const hasMembership = (world: World, uid: string | undefined): boolean =>
  uid !== undefined && membershipOf(world, uid).end > world.now

/** Adds the time to what is left. Without a price it is a gift. */
export function extendMembership(
  world: World,
  uid: string,
  { name, days, cents = 0 }: Pick<Plan, 'name' | 'days'> & Partial<Plan>,
): void {
  const membership = membershipOf(world, uid)
  // Ten days left plus 30 make 40, while a lapsed membership starts again from now. A permanent
  // one stays at Infinity, whatever is added.
  membership.end = Math.max(membership.end, world.now) + days * DAY
  membership.purchases.unshift({ name, cents, time: world.now, isGift: !cents })
}
