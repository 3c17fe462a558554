/*
 * Tracks requests to join or moderate a board, from filing to decision. apply files a pending
 * request and, where no rider moderates the board, schedules decide; otherwise the request stays
 * pending for a rider. decide changes the application in place, updates the board's member and
 * moderator sets on acceptance, and notifies the applicant either way.
 */
import { refuse } from '../../frame'
import { riders } from '../riders'
import { HOUR, MINUTE } from '../time'
import { part, type World } from '../world'
import { type Board, boards } from './boards'
import { type Member, members } from './members'
import { notify } from './notices'

export interface Application {
  id: number
  board: Board
  member: Member
  /** What the applicant wants to become. */
  kind: 'member' | 'moderator'
  reason: string
  time: number
  status: 'pending' | 'accepted' | 'refused'
}

type Request = Pick<Application, 'board' | 'member' | 'kind'>

const FIRST_APPLICATIONS: [Application['kind'], reason: string][] = [
  ['member', '刚提了追风 500，想跟着大家跑跑周边。'],
  ['member', ''],
  ['moderator', '骑龄八年，每天都在线，愿意帮忙整理精华帖。'],
]

/** Applications to join or to moderate a board, the latest first. Some wait in the first rider's board. */
export const applications = part((world): Application[] => {
  const [board] = boards(world)
  if (!board) return []
  const others = members(world).all.filter(({ uid }) => uid.startsWith('2') && !board.moderators.has(uid))
  return FIRST_APPLICATIONS.flatMap(([kind, reason], place) => {
    // Moderator candidates must already belong to the board, member candidates must not. The
    // offset by place picks non-members 2 and 3 and member 4, counted from zero, so the three
    // applicants differ.
    const member = others.filter(({ uid }) => board.members.has(uid) === (kind === 'moderator'))[place + 2]
    // Gives 2, 7 and 12 hours ago, which keeps the list latest first.
    const time = world.now - (place * 5 + 2) * HOUR
    return member
      ? { id: FIRST_APPLICATIONS.length - place, board, member, kind, reason, time, status: 'pending' }
      : []
  })
})

/**
 * Only a pending request counts, so somebody who was refused may apply again.
 */
export const hasApplied = (world: World, { board, member, kind }: Request): boolean =>
  applications(world).some(
    (other) =>
      other.board === board && other.member === member && other.kind === kind && other.status === 'pending',
  )

/** The site's staff accepts an application after a minute if no rider moderates the board. */
export function apply(world: World, request: Request, reason = ''): void {
  // Relies on refuse not returning; otherwise the duplicate would still be filed below.
  if (hasApplied(world, request)) refuse(400, '已提交过申请，请等待审核')
  const all = applications(world)
  const application: Application = {
    ...request,
    id: all.length + 1,
    reason,
    time: world.now,
    status: 'pending',
  }
  all.unshift(application)
  const { moderators } = request.board
  // Checked once, at filing: a rider who becomes moderator within the minute doesn't stop the
  // scheduled acceptance.
  if (riders(world).all.some(({ userId }) => moderators.has(userId))) return
  world.later(MINUTE, () => decide(world, application))
}

/** Accepts the application, or refuses it for a reason. */
export function decide(world: World, application: Application, refusal?: string): void {
  const { board, member, kind } = application
  const wish = kind === 'member' ? `加入“${board.name}”` : `成为“${board.name}”的版主`
  // Only a missing refusal accepts; an empty text still refuses.
  application.status = refusal === undefined ? 'accepted' : 'refused'
  if (refusal !== undefined) {
    notify(world, member, { title: '申请未通过', content: `你${wish}的申请未通过：${refusal}` })
    return
  }
  // A new moderator is added here too, so moderators are also members; adding an existing member
  // to the set changes nothing.
  board.members.add(member.uid)
  if (kind === 'moderator') board.moderators.add(member.uid)
  notify(world, member, { title: '申请已通过', content: `你已${wish}。` })
}
