import { HOUR, MINUTE } from '../time'
import { part, type World } from '../world'
import { type Member, members } from './members'
import { SAMPLE } from './samplePosts'

export interface ChatLine {
  id: number
  sender: Member
  time: number
  kind: 'text' | 'img' | 'thread'
  /** A text, a picture's path or scene, or a post's id. */
  content: string
  /** The sender's own name for it, by which a repeated request is known. */
  key: string
}

/** The messages between two members, the oldest first. */
export class Chat {
  readonly lines: ChatLine[] = []
  /** For each member, the last id that they have read, and the last that they have deleted. */
  private readonly readUpTo = new Map<Member, number>()
  private readonly deletedUpTo = new Map<Member, number>()

  constructor(
    readonly id: number,
    readonly pair: [Member, Member],
  ) {}

  partnerOf(member: Member): Member {
    return this.pair[this.pair[0] === member ? 1 : 0]
  }

  add(line: Omit<ChatLine, 'id'>): ChatLine {
    const added = { ...line, id: this.lines.length + 1 }
    this.lines.push(added)
    return added
  }

  shownTo(member: Member): ChatLine[] {
    return this.lines.slice(this.deletedUpTo.get(member))
  }

  unread(member: Member): number {
    return this.lines.slice(this.readUpTo.get(member)).filter(({ sender }) => sender !== member).length
  }

  read(member: Member): void {
    this.readUpTo.set(member, this.lines.length)
  }

  /** The partner keeps the messages. */
  delete(member: Member): void {
    this.read(member)
    this.deletedUpTo.set(member, this.lines.length)
  }
}

/** The account that welcomes every member. */
export const GREETER_UID = '200001'
export const GREETING = '欢迎来到车友社区！用车、保养、找路线，有问题随时问我[Smiling]'

const FIRST_RIDER = '100200'

type Seed = [isOwn: boolean, content: string, kind?: ChatLine['kind']]

/** The first rider's: [partner, hours ago, is read, lines]. */
const seeds: [string, number, boolean, Seed[]][] = [
  [
    '200008',
    0.6,
    false,
    [
      [false, '周六环千岛湖，来不来？'],
      [true, '来！还是六点半在滨江加油站集合？'],
      [false, '对，路线我写在这篇里了'],
      [false, String(SAMPLE.article), 'thread'],
      [true, '收到，我带一壶咖啡[Smiling]'],
      [false, 'scene-dawn-2', 'img'],
      [false, '上周路上的日出。早上只有八度，记得加件内胆'],
    ],
  ],
  [
    '200003',
    27,
    true,
    [
      [true, '周师傅，链条最近有点响，明天下午方便看看吗？'],
      [false, '三点以后过来吧，多半是松了，十分钟的事。'],
    ],
  ],
  [
    '200004',
    80,
    true,
    [
      [true, '那天在湖边拍的照片还在吗？'],
      [false, 'scene-lake-4', 'img'],
    ],
  ],
]

const all = part((world) => {
  const rider = members(world).byId(FIRST_RIDER)
  return seeds.flatMap(([uid, hoursAgo, isRead, lines], place) => {
    const partner = members(world).byId(uid)
    if (!rider || !partner) return []
    const chat = new Chat(place + 1, [rider, partner])
    for (const [index, [isOwn, content, kind = 'text']] of lines.entries()) {
      const time = world.now - hoursAgo * HOUR - (lines.length - index) * 2 * MINUTE
      chat.add({ sender: isOwn ? rider : partner, time, kind, content, key: '' })
      if (isOwn || isRead) chat.read(rider)
    }
    return [chat]
  })
})

export function chatBetween(world: World, one: Member, other: Member): Chat {
  const known = all(world).find(({ pair }) => pair.includes(one) && pair.includes(other))
  const chat = known ?? new Chat(all(world).length + 1, [one, other])
  if (!known) all(world).push(chat)
  return chat
}

/** The member's conversations with their last lines, the latest first. */
export function conversationsOf(world: World, member: Member): { chat: Chat; last: ChatLine }[] {
  return all(world)
    .filter(({ pair }) => pair.includes(member))
    .flatMap((chat) =>
      chat
        .shownTo(member)
        .slice(-1)
        .map((last) => ({ chat, last })),
    )
    .sort((one, other) => other.last.time - one.last.time)
}
