import dayjs from 'dayjs'
import { riders } from '../riders'
import { DAY, HOUR } from '../time'
import { part, type World } from '../world'
import { type BillNote, ledger, toCents } from './ledger'
import { type Member, members } from './members'
import { claimGoods, type Prize, SAMPLE_RECEIVER } from './prizes'

export const FIRST_NUMBER = 10_000_001

export interface Hunt {
  id: number
  prize: Prize
  /** The points that an entry costs. */
  score: number
  target: number
  closesAt: number
  /** In the order of their numbers. */
  entries: { member: Member; time: number }[]
  result?: { number: number; ticket: string }
  /** It closed short of its target, and the points went back. */
  isCancelled?: boolean
}

/** [goods, points, target, entries so far, closes in days] */
const plans: [number, number, number, number, number][] = [
  [1021, 20, 40, 39, 2],
  [1017, 50, 120, 71, 6],
  [1022, 30, 100, 28, 9],
  [1003, 20, 60, 60, -1],
  [1018, 30, 50, 50, -4],
  [1023, 10, 30, 30, -8],
]

/** The first rider has won these two: one is to claim, one on its way. */
export const WON_HUNTS = { toClaim: 84, shipped: 85 }

const lottery = part((world) => world.random('lottery'))

/** The published rule. `time` is that of the last entry, `ticket` the lottery's digits. */
function winningNumber(time: number, ticket: string, entries: number): number {
  return ((Number(dayjs(time).format('HHmmssSSS')) * Number(ticket)) % entries) + FIRST_NUMBER
}

export const winningEntry = ({ entries, result }: Hunt) => result && entries[result.number - FIRST_NUMBER]

function drawIfFull(hunt: Hunt, world: World): void {
  const last = hunt.entries[hunt.target - 1]
  if (!last) return
  const ticket = lottery(world).digits(5)
  hunt.result = { ticket, number: winningNumber(last.time, ticket, hunt.target) }
}

const all = part((world) => {
  const random = world.random('hunts')
  const everybody = members(world).all
  const others = everybody.slice(riders(world).all.length)
  const [rider] = everybody
  return plans.map(([goodsId, score, target, count, days], place) => {
    const closesAt = world.now + days * DAY
    const entries = Array.from({ length: count }, (_, index) => ({
      member: random.pick(others),
      time: Math.min(world.now, closesAt) - (count - index) * HOUR + random.whole(0, HOUR / 2),
    }))
    const hunt: Hunt = { id: 81 + place, prize: { goodsId }, score, target, closesAt, entries }
    drawIfFull(hunt, world)
    const own = Object.values(WON_HUNTS).includes(hunt.id) ? winningEntry(hunt) : place === 1 && entries[8]
    if (own && rider) own.member = rider
    if (hunt.id === WON_HUNTS.shipped) claimGoods(hunt.prize, SAMPLE_RECEIVER, world, world.now - DAY)
    return hunt
  })
})

const bill = ({ id }: Hunt, type: BillNote['type'], info: string): BillNote => ({
  type,
  info,
  route: `/packageD/blind-box/gem-detail?id=${id}`,
})

/** All hunts, after those that have run out of time have been cancelled. */
export function hunts(world: World): Hunt[] {
  for (const hunt of all(world)) {
    if (hunt.result || hunt.isCancelled || world.now < hunt.closesAt) continue
    hunt.isCancelled = true
    for (const { member } of hunt.entries) {
      ledger(world)
        .of(member.uid)
        .credit('score', toCents(hunt.score), bill(hunt, 'refund', '夺宝未达标，积分退回'))
    }
  }
  return all(world)
}

/** Takes the points and returns the entry's number. The entry that fills the hunt sets off its draw. */
export function enter(hunt: Hunt, member: Member, world: World): number {
  ledger(world)
    .of(member.uid)
    .debit('score', toCents(hunt.score), bill(hunt, 'spending', '幸运夺宝'))
  hunt.entries.push({ member, time: world.now })
  drawIfFull(hunt, world)
  return FIRST_NUMBER + hunt.entries.length - 1
}
