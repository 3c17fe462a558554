import { HOUR } from '../time'
import { part, type World } from '../world'
import { boards } from './boards'
import { FIRST_CIRCLE_ID } from './circles'
import { type Member, members } from './members'
import { posts } from './posts'

export const InviteStatus = { declined: 0, accepted: 1, pending: 2 }

interface NoticeContent {
  title: string
  content: string
  /** The kind of page that it opens: see `messageRouteHandler`. "invite" asks for an answer. */
  route?: string
  thread_id?: number
  link_id?: number | string
  /** What accepting an invitation does. */
  onAccept?: () => void
}

/** What the community itself tells a member. */
export interface Notice extends NoticeContent {
  id: number
  uid: string
  time: number
  isRead: boolean
  /** It has yet to show in the banner. */
  isNew: boolean
  inviteStatus: number
}

const all = part((): Notice[] => [])
const welcomed = part(() => new Set<Member>())

function add(world: World, notice: Omit<Notice, 'id' | 'inviteStatus'>): void {
  all(world).unshift({ ...notice, id: all(world).length + 1, inviteStatus: InviteStatus.pending })
}

function addFirstNotices(world: World, member: Member): void {
  const tell = (hoursAgo: number, content: NoticeContent) =>
    add(world, {
      ...content,
      uid: member.uid,
      time: Math.max(world.now - hoursAgo * HOUR, member.add_time * 1000),
      isNew: false,
      isRead: content.route !== 'invite',
    })
  const circle = boards(world).find(({ id }) => id === FIRST_CIRCLE_ID + 2)
  const owner = members(world).byId(circle?.circle?.owner)
  const essence = posts(world).all.find(({ author, marks }) => author === member && marks.essence)

  tell(600, { title: '欢迎来到车友社区', content: '先去“新手必看”话题坐坐，再发一条动态让大家认识你。' })
  tell(75, { title: '完善你的资料', content: '加上头像和签名，车友更容易认出你。', route: 'my' })
  if (essence) {
    const content = `你发布的“${essence.title || `${essence.paragraphs[0]?.slice(0, 12)}…`}”被版主加为精华。`
    tell(52, { title: '你的帖子被加为精华', content, route: 'thread', thread_id: essence.id })
  }
  if (circle && owner && !circle.members.has(member.uid)) {
    const content = `${owner.nickname} 邀请你加入“${circle.name}”。`
    tell(30, {
      title: '邀请你加入圈子',
      content,
      route: 'invite',
      onAccept: () => circle.members.add(member.uid),
    })
  }
}

/** Those that are due, the latest first. */
export function noticesOf(world: World, member: Member): Notice[] {
  if (!welcomed(world).has(member)) addFirstNotices(world, member)
  welcomed(world).add(member)
  return all(world)
    .filter(({ uid, time }) => uid === member.uid && time <= world.now)
    .sort((one, other) => other.time - one.time)
}

/** With a `time` in the future, the notice waits until then. */
export function notify(
  world: World,
  { uid }: { uid: string },
  content: NoticeContent,
  time = world.now,
): void {
  add(world, { ...content, uid, time, isNew: true, isRead: false })
}

/** Confirms what the member has just done, which needs no banner. */
export function sendReceipt(world: World, { uid }: { uid: string }, content: NoticeContent): void {
  add(world, { ...content, uid, time: world.now, isNew: false, isRead: false })
}
