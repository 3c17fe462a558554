import { DAY, HOUR } from '../time'
import { part, type World } from '../world'
import { type Member, members } from './members'
import type { Comment, Post } from './post'
import { posts } from './posts'

/** Something that a member has done to another one, or written. */
export interface Message {
  id: number | string
  author: Member
  text: string
  time: number
  post?: Post
  comment?: Comment
}

/** [title, text, where it leads, hours ago] */
const notices: [string, string, string, number][] = [
  ['你的帖子被加为精华', '你发布的路线攻略被版主加为精华，获得 20 积分。', 'thread', 30],
  ['邀请你加入圈子', '周末骑士 邀请你加入“城北早餐局”。', 'invite', 52],
  ['签到奖励到账', '连续签到 7 天，获得 30 积分。', 'score', 75],
  ['欢迎来到车友社区', '先去“新手必看”话题坐坐，再发一条动态让大家认识你。', '', 600],
]

const byTime = (one: Message, other: Message) => other.time - one.time
const said = (comment: Comment): Message => ({ ...comment, comment })

/** What reaches one member. */
class Inbox {
  private readonly start: number
  private readonly seen = new Map<string, number>()
  private readonly notified: { id: number; title: string; content: string; time: number }[] = []
  private readonly answered = new Map<number, number>()

  constructor(
    private readonly world: World,
    private readonly member: Member,
  ) {
    // Everything of the last two days waits to be read.
    this.start = world.now - 2 * DAY
  }

  /** The messages of a kind; who looks at them has read them. */
  open(kind: Kind): Message[] {
    const messages = this.list(kind)
    this.seen.set(kind, this.world.now)
    return messages
  }

  unread(kind: Kind): Message[] {
    const since = this.seen.get(kind) ?? this.start
    return this.list(kind).filter(({ time }) => time > since)
  }

  readAll(): void {
    for (const kind of kinds) this.seen.set(kind, this.world.now)
  }

  /** Sends a system notice. */
  notify(title: string, content: string): void {
    const id = notices.length + this.notified.length + 1
    this.notified.unshift({ id, title, content, time: this.world.now })
  }

  notices() {
    const first = notices.map(([title, content, route, hours], place) => ({
      id: place + 1,
      title,
      content,
      route,
      invite_status: route === 'invite' ? (this.answered.get(place + 1) ?? 2) : '',
      time: this.world.now - hours * HOUR,
    }))
    return [...this.notified.map((notice) => ({ ...notice, route: '', invite_status: '' })), ...first]
  }

  /** Takes or declines an invitation; false when there is none. */
  answer(id: number, status: number): boolean {
    const isInvitation = notices[id - 1]?.[2] === 'invite'
    if (isInvitation) this.answered.set(id, status)
    return isInvitation
  }

  list(kind: Kind): Message[] {
    return this[kind]().sort(byTime)
  }

  private mentions(): Message[] {
    return this.everything()
      .filter(
        ({ text, mentions }) => mentions?.includes(this.member) || text.includes(`@${this.member.nickname}`),
      )
      .map(said)
  }

  private received(): Message[] {
    return this.everything()
      .filter(
        ({ post, author, to }) =>
          author !== this.member && (post.author === this.member || to === this.member),
      )
      .map(said)
  }

  private written(): Message[] {
    return this.everything()
      .filter(({ author }) => author === this.member)
      .map(said)
  }

  private likes(): Message[] {
    const fans = members(this.world).fansOf(this.member)
    return this.own().flatMap((post, place) => {
      const author = fans[place % fans.length]
      const time = post.time + (this.world.now - post.time) * 0.4
      return author ? [{ id: post.id, author, time, post, text: '' }] : []
    })
  }

  private fans(): Message[] {
    const random = this.world.random(`fans ${this.member.uid}`)
    return members(this.world)
      .fansOf(this.member)
      .map((author) => ({
        id: author.uid,
        author,
        time: this.start - random.between(-1, 30) * DAY,
        text: '',
      }))
  }

  private news(): Message[] {
    return posts(this.world)
      .all.filter(({ author }) => this.member.follows.has(author.uid))
      .map((post) => ({
        id: post.id,
        author: post.author,
        time: post.time,
        post,
        text: post.title || (post.paragraphs[0] ?? ''),
      }))
  }

  private own(): Post[] {
    return posts(this.world).all.filter(({ author }) => author === this.member)
  }

  private everything(): Comment[] {
    return posts(this.world).all.flatMap(({ comments }) => comments.flatMap((one) => [one, ...one.replies]))
  }
}

const kinds = ['mentions', 'received', 'written', 'likes', 'fans', 'news'] as const
type Kind = (typeof kinds)[number]

const inboxes = part(() => new Map<Member, Inbox>())

export function inboxOf(world: World, member: Member): Inbox {
  const known = inboxes(world).get(member)
  if (known) return known
  const inbox = new Inbox(world, member)
  inboxes(world).set(member, inbox)
  return inbox
}
