import dayjs from 'dayjs'
import { riders } from '../riders'
import { dateText, DAY, HOUR } from '../time'
import { part, type World } from '../world'
import type { Member } from './members'

export const startOfDay = (time: number): number => dayjs(time).startOf('day').valueOf()

/** Weeks begin on Monday. */
export const startOfWeek = (time: number): number => startOfDay(time - ((dayjs(time).day() + 6) % 7) * DAY)

/** One member's daily sign-ins. */
class SignIns {
  /** The time of each, by its day as "2025-06-01". */
  private readonly times = new Map<string, number>()

  constructor(private readonly world: World) {}

  get days(): string[] {
    return [...this.times.keys()]
  }

  get today(): number | undefined {
    return this.on(this.world.now)
  }

  /** The days in a row, up to today or yesterday. */
  get streak(): number {
    let before = 0
    while (this.on(this.world.now - (before + 1) * DAY)) before++
    return before + (this.today ? 1 : 0)
  }

  /** When the member signed in on the day of that time. */
  on(time: number): number | undefined {
    return this.times.get(dateText(time))
  }

  add(time: number): void {
    this.times.set(dateText(time), time)
  }
}

/** A streak up to yesterday, and scattered days in earlier weeks. Riders are left to sign in today themselves. */
function history(world: World, { uid, add_time }: Member): SignIns {
  const { now } = world
  const random = world.random(`signed ${uid}`)
  const isRider = riders(world).all.some(({ userId }) => userId === uid)
  const streak = isRider ? 3 : random.whole(0, 60)
  const signIns = new SignIns(world)
  for (let ago = 1; now - ago * DAY > add_time * 1000; ago++) {
    if (ago <= streak || (ago > Math.max(streak + 1, 7) && random.chance(0.4))) signIns.add(now - ago * DAY)
  }
  const morningMs = Math.min(now - startOfDay(now), 9 * HOUR)
  if (!isRider && random.chance(0.6)) signIns.add(startOfDay(now) + random.whole(morningMs >> 1, morningMs))
  return signIns
}

const byUid = part(() => new Map<string, SignIns>())

export function signInsOf(world: World, member: Member): SignIns {
  const signIns = byUid(world).get(member.uid) ?? history(world, member)
  byUid(world).set(member.uid, signIns)
  return signIns
}
