/*
 * Builds the events of a world from `plans`, with dates counted from the world's current day and
 * with made-up guests. The random values come from one generator in a fixed order, so a changed
 * draw affects the events after it. An event is put together first, then `fill` adds its
 * enrolments and check-ins to suit the world's time.
 */
import dayjs from 'dayjs'
import { riders } from '../riders'
import { DAY, HOUR } from '../time'
import { part } from '../world'
import { type Member, members } from './members'
import { plans } from './stock/activities'

export interface Enrolment {
  member: Member
  /** The check-in code on the certificate. */
  code: string
  time: number
  /** By the form's fields. */
  answers: Record<string, string>
  check?: { by: Member; time: number }
}

export interface Event {
  id: number
  title: string
  picture: string
  start: number
  end: number
  price: number
  places: number
  area: string
  address: string
  category: number
  text: string
  organiser: Member
  views: number
  /** The uids of those who may check people in, besides the organiser. */
  verifiers: string[]
  /** The fee is in tokens. */
  isInTokens?: boolean
  /** Charged on top of the fee. */
  points?: number
  isForCertified?: boolean
  isCancelled?: boolean
  /** By uid. */
  enrolled: Map<string, Enrolment>
  collected: Set<string>
  liked: Set<string>
}

export const opensAt = ({ start }: Event): number => start - 20 * DAY
export const closesAt = ({ start }: Event): number => start - DAY

/**
 * An open event accepts any member; a certified one asks for a non-empty `rztx`. Dates, places and
 * cancellation are not looked at here.
 */
export const mayEnrol = ({ isForCertified }: Event, member: Member): boolean =>
  !isForCertified || member.rztx !== ''

/** The activities for which the first rider has a certificate. */
const ATTENDED = [33, 38]

export const events = part((world) => {
  const random = world.random('events')
  const everybody = members(world).all
  // Decides for each member separately, so `share` is a likelihood and the size of the set varies.
  const some = (share: number) => new Set(everybody.filter(() => random.chance(share)).map(({ uid }) => uid))
  const today = dayjs(world.now).startOf('day').valueOf()
  const riderCount = riders(world).all.length
  const firstRider = everybody.slice(0, 1)
  // Takes for granted that `members` lists the riders first, so that cutting off as many entries
  // leaves the other members.
  const others = everybody.slice(riderCount)
  const [host = random.pick(others)] = firstRider
  // Keyed by event id and spread last, so these values replace the general ones. Ids count up from
  // 31 in the order of `plans`, so a plan inserted earlier would shift these entries and
  // `ATTENDED` to other events.
  const particulars: Record<number, Partial<Event>> = {
    33: { points: 100 },
    34: { isInTokens: true },
    37: { organiser: host },
    39: { isForCertified: true },
    41: { isCancelled: true, collected: new Set([host.uid]) },
  }

  function fill(event: Event): Event {
    // Fills 60 percent of the places, rounded down: 25 places give 15 guests. An event with 0
    // places is treated as having 30 and gets 18, as far as there are enough members.
    const guests = random.shuffle(others).slice(0, Math.floor((event.places || 30) * 0.6))
    const coming = [...guests, ...(ATTENDED.includes(event.id) ? firstRider : [])]
    for (const member of opensAt(event) < world.now ? coming : []) {
      // Enrolment times lie 1 to 90 hours before now or before closing, whichever is earlier, so
      // none is in the future. Once an event has started, its guests all count as checked in by
      // the organiser within the hour before the start.
      event.enrolled.set(member.uid, {
        member,
        code: random.digits(10),
        time: Math.min(world.now, closesAt(event)) - random.whole(1, 90) * HOUR,
        answers: { name: member.nickname, mobile: `139${random.digits(8)}` },
        check:
          event.start < world.now
            ? { by: event.organiser, time: event.start - random.whole(0, HOUR) }
            : undefined,
      })
    }
    return event
  }

  return plans.map(
    ([title, picture, days, hours, price, places, area, address, category, text], place): Event => {
      // Events start at 9:00, or at 4:30 for the `dawn` picture, counted from midnight today.
      const start = today + days * DAY + (picture === 'dawn' ? 4.5 : 9) * HOUR
      // A picture name without a colon gets `:wide`, so `dawn` in the first place becomes
      // `scene-dawn:wide-90`.
      return fill({
        id: 31 + place,
        title,
        picture: `scene-${picture.includes(':') ? picture : `${picture}:wide`}-${place + 90}`,
        start,
        end: start + hours * HOUR,
        price,
        places,
        area,
        address,
        category,
        text,
        organiser: everybody.find(({ nickname }) => nickname === '岚峰官方') ?? random.pick(everybody),
        views: random.whole(300, 5200),
        verifiers: place < 2 ? [host.uid] : [],
        enrolled: new Map(),
        collected: some(0.3),
        liked: some(0.5),
        ...particulars[31 + place],
      })
    },
  )
})
