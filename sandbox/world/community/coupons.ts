/*
 * Holds the coupon offers of the mall and the columns, and the coupons that members have received
 * from them. `give` adds a coupon to the shared `held` list, and the other methods filter that
 * list or turn it into records. Whether a coupon is used or expired is worked out from `usedAt`
 * and `end` on each call, not stored. Amounts are in cents.
 */
import { riders } from '../riders'
import { dateText, DAY } from '../time'
import { part, type World } from '../world'
import { moneyText } from './ledger'

export type Scope = 'mall' | 'columns'

export interface Offer {
  id: number
  scope: Scope
  title: string
  cents: number
  /** The order amount from which it applies. */
  fromCents: number
  /** How many can still be received. */
  left: number
}

export interface HeldCoupon {
  id: number
  uid: string
  offer: Offer
  start: number
  end: number
  /** Set by the order that uses it, and cleared if that is cancelled. */
  usedAt?: number
}

const VALID_MS = 30 * DAY

/**
 * Amounts are in yuan here and become cents in `Coupons`: 50 off from 500 turns into 5000 and
 * 50000.
 */
const offers: [Scope, title: string, yuan: number, fromYuan: number, left: number][] = [
  ['mall', '新车友见面礼', 10, 0, 500],
  ['mall', '骑行装备满减券', 50, 500, 200],
  ['mall', '保养季专享券', 20, 150, 200],
  ['mall', '长途摩旅大额券', 150, 1500, 50],
  ['mall', '周末限量券', 30, 200, 0],
  ['columns', '学堂新人券', 5, 0, 500],
  ['columns', '进阶课程券', 20, 90, 200],
]

class Coupons {
  /**
   * The `offers` being mapped is the table above, not this field.
   */
  readonly offers = offers.map(([scope, title, yuan, fromYuan, left], place): Offer => ({
    id: place + 1,
    scope,
    title,
    cents: yuan * 100,
    fromCents: fromYuan * 100,
    left,
  }))
  private readonly held: HeldCoupon[] = []

  constructor(private readonly world: World) {
    const uid = riders(world).all[0]?.userId ?? ''
    // Picked by position, so reordering the table changes what the first rider holds. `welcome` is
    // used, `weekend` ran out 15 days ago (given 45 days back, valid for 30), and the other two
    // can still be used.
    const [welcome, , care, , weekend, learner] = this.offers
    if (welcome) this.give(uid, welcome, world.now - 20 * DAY).usedAt = world.now - 12 * DAY
    if (care) this.give(uid, care, world.now - 2 * DAY)
    if (weekend) this.give(uid, weekend, world.now - 45 * DAY)
    if (learner) this.give(uid, learner, world.now - DAY)
  }

  /**
   * Ids start at 101 and follow the length of `held`, so coupons must stay in the list or an id
   * would be given out twice.
   */
  give(uid: string, offer: Offer, start = this.world.now): HeldCoupon {
    const coupon = { id: 101 + this.held.length, uid, offer, start, end: start + VALID_MS }
    this.held.push(coupon)
    return coupon
  }

  of(scope: Scope, uid: string | undefined): HeldCoupon[] {
    return this.held.filter((coupon) => coupon.uid === uid && coupon.offer.scope === scope)
  }

  /** Those that a member can use for an order of this amount, the most valuable first. */
  usable(scope: Scope, uid: string, cents: number): HeldCoupon[] {
    // Status 0 is falsy and means usable. Sorting works on a filtered copy and leaves `held` in
    // order.
    return this.of(scope, uid)
      .filter((coupon) => !this.statusOf(coupon) && coupon.offer.fromCents <= cents)
      .sort((a, b) => b.offer.cents - a.offer.cents)
  }

  heldRecord(coupon: HeldCoupon) {
    const { id, offer, start, end, usedAt } = coupon
    return {
      ...terms(offer, start, end),
      id,
      coupon_title: offer.title,
      status: this.statusOf(coupon),
      use_time: usedAt ? dateText(usedAt) : '',
    }
  }

  offerRecords(scope: Scope, uid: string | undefined) {
    const { now } = this.world
    return this.offers
      .filter((offer) => offer.scope === scope)
      .map((offer) => {
        // A coupon that is used or expired still counts as held, so its offer stays closed to that
        // member.
        const isHeld = this.of(scope, uid).some((coupon) => coupon.offer === offer)
        const state = { is_use: isHeld || !offer.left, use_title: isHeld || offer.left ? '' : '已领完' }
        return { ...terms(offer, now, now + VALID_MS), id: offer.id, title: offer.title, ...state }
      })
  }

  /**
   * Use comes before expiry: 1 used, 2 expired, 0 usable, up to and including the moment of `end`.
   */
  private statusOf({ usedAt, end }: HeldCoupon): number {
    if (usedAt) return 1
    return end < this.world.now ? 2 : 0
  }
}

const terms = ({ cents, fromCents }: Offer, start: number, end: number) => ({
  coupon_price: moneyText(cents),
  use_min_price: moneyText(fromCents),
  start_time: dateText(start),
  end_time: dateText(end),
})

export const coupons = part((world) => new Coupons(world))
