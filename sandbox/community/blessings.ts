/*
 * Sets up three occasions per world and lets riders write cards for them. Handlers find the
 * occasion through `logId` and share its `cards` map, so a saved card shows up in the writer's own
 * view and in the list. The map is keyed by writer, which limits each rider to one card per
 * occasion. Festival cards are open to everybody, those for a birthday or an anniversary only to
 * the person celebrated.
 */
import dayjs from 'dayjs'
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { audit } from '../world/community/audit'
import { type Member, memberOf, members, userRecord } from '../world/community/members'
import { riders } from '../world/riders'
import { dateText, DAY } from '../world/time'
import { part } from '../world/world'

interface Occasion {
  id: number
  kind: 'birthday' | 'anniversary' | 'festival'
  person: Member
  /**
   * A date as `dateText` writes it; saving a card compares it as a string.
   */
  day: string
  /** By the writer's uid. */
  cards: Map<string, { writer: Member; cover: string; content: string }>
}

/** By `to`: for a superior, a colleague, a junior. */
const WORDS: Record<string, string[]> = {
  1: ['谢谢您一直在前面领路，愿新的一年路路顺风。', '跟着您跑过的每一程都很安心，祝一切顺心。'],
  2: [
    '愿你油箱常满，一路绿灯，想去的地方都能到。',
    '又一起跑了一年，下一个山顶还是老位置见。',
    '祝你弯道有风景，终点有热汤。',
  ],
  3: ['这一年你进步得很快，继续稳稳地骑。', '路还长，慢慢来，我们都在你后视镜里。'],
}

const occasions = part((world): Occasion[] => {
  const everybody = members(world).all
  // Skips as many members as there are riders, which relies on the riders coming first in the
  // list.
  const writers = everybody.slice(riders(world).all.length)
  const texts = Object.values(WORDS).flat()
  const plans = [
    { kind: 'birthday', person: everybody[0], daysAgo: 0, count: 13 },
    { kind: 'anniversary', person: everybody[1], daysAgo: 0, count: 4 },
    { kind: 'festival', person: writers[0], daysAgo: 2, count: 7 },
  ] as const
  // Ids come from the place in `plans`, so a plan dropped for want of a person doesn't shift the
  // others: the festival keeps id 3.
  return plans.flatMap(({ kind, person, daysAgo, count }, place) => {
    // Starts at 1 because `writers[0]` is the festival's person and shouldn't write to themselves.
    const cards = writers.slice(1, count + 1).map((writer, index) => {
      // Every third card has a picture: index 0 gives dawn-20, 3 gives coast-23 and 6 gives
      // dawn-26.
      const cover =
        index % 3 ? '' : `/sandbox/pictures/scene-${index % 2 ? 'coast' : 'dawn'}-${index + 20}.svg`
      return [writer.uid, { writer, cover, content: texts[index % texts.length] ?? '' }] as const
    })
    return person
      ? [{ id: 1 + place, kind, person, day: dateText(world.now - daysAgo * DAY), cards: new Map(cards) }]
      : []
  })
})

const wording = part((world) => world.random('blessings'))

const occasionOf = ({ world, data }: Call): Occasion =>
  occasions(world).find(({ id }) => id === Number(data.logId)) ?? refuse(400, '祝福不存在')

function saveCard(call: RiderCall): void {
  const { day, cards } = occasionOf(call)
  // The day itself still counts, so an occasion dated today accepts cards and the festival of two
  // days ago doesn't.
  if (dateText(call.now) > day) refuse(400, '已过祝福收集时间，无法发送祝福')
  const content = asText(call.data.content).trim() || refuse(400, '请先填写祝福语')
  audit({ content })
  // Writing again replaces the card but keeps its place in the map, so it doesn't move up in the
  // list.
  cards.set(call.rider.userId, {
    writer: memberOf(call),
    cover: asText(call.data.cover),
    content,
  })
}

export default answers({
  'POST /agapi/bless/info': open((call) => {
    const { id, person, day } = occasionOf(call)
    // `add_time` is in seconds, hence the factor 1000 before it is formatted.
    const { nickname, avatar_64, add_time } = userRecord(person, call.origin)
    return {
      bless_id: id,
      uid: person.uid,
      day,
      background: `${call.origin}/sandbox/pictures/scene-dusk-7.svg`,
      user: { nickname, avatar_64, birth: dayjs(day).format('MM-DD'), joined: dateText(add_time * 1000) },
      pushInfo: { title: `给${nickname}写张贺卡`, summary: '一句话，一张照片，今天就会送到。' },
      title: '节日快乐',
      summary: '车友们的祝福都在这里。',
    }
  }),
  'POST /agapi/bless/random_word'({ world, data }) {
    const words = WORDS[asText(data.to)]
    return words ? { content: wording(world).pick(words) } : ''
  },
  'POST /agapi/bless/own_card'(call) {
    const card = occasionOf(call).cards.get(call.rider.userId)
    return card ? { cover: card.cover, content: card.content } : ''
  },
  'POST /agapi/bless/save_card': saveCard,
  'POST /agapi/bless/cards': open((call) => {
    const { kind, person, cards } = occasionOf(call)
    // Without a signed-in rider the comparison is with undefined, so private occasions are
    // refused.
    if (kind !== 'festival' && person.uid !== call.rider?.userId) refuse(400, '没有权限')
    // Maps keep insertion order; reversing a copy puts the latest writers first.
    const list = rowsOfPage([...cards.values()].reverse(), call.data).map(({ writer, cover, content }) => {
      const { nickname, avatar_64 } = userRecord(writer, call.origin)
      return {
        id: writer.uid,
        content,
        cover: cover && new URL(cover, call.origin).href,
        user: { nickname, avatar_64 },
      }
    })
    return { list, total: cards.size }
  }),
})

export const examples: Examples = {
  'packageD/bless/collect': { query: { type: 5, logId: 2 } },
  'packageD/bless/receive': { query: { type: 1, logId: 1 } },
}
