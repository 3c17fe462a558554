/*
 * Holds members' title applications and settles them lazily. No timer runs: reading a member's
 * applications approves those that have waited long enough, which sends the notice and may set the
 * member's title. Until such a read, an overdue application stays pending.
 */
import { MINUTE } from '../time'
import { part, type World } from '../world'
import type { Member } from './members'
import { notify } from './notices'

export interface Application {
  member: Member
  kindId: number
  /** The name of the kind, which becomes the member's title. */
  title: string
  values: Record<string, string>
  time: number
  /** -1 refused, 0 pending, 1 approved. */
  status: number
}

const REVIEW_MS = MINUTE

export const applications = part((): Application[] => [])

export function decide(world: World, application: Application, isApproved: boolean): void {
  const { member, kindId, title } = application
  application.status = isApproved ? 1 : -1
  // The first approved title stays on the member; later ones show up only through titlesOf.
  if (isApproved) member.rztx ||= title
  notify(world, member, {
    title: isApproved ? '认证已通过' : '认证未通过',
    content: isApproved ? `你已成为“${title}”。` : `你的“${title}”申请未通过，修改资料后可以重新提交。`,
    route: 'certification_details',
    link_id: kindId,
  })
}

/** A member's applications, the newest first. The reviewers approve each after a minute. */
export function applicationsOf(world: World, member: Member): Application[] {
  const own = applications(world).filter((application) => application.member === member)
  for (const application of own) {
    // Strictly more than a minute must have passed. Once decided, the status is no longer 0, so
    // later reads don't notify again.
    if (application.status === 0 && world.now - application.time > REVIEW_MS) decide(world, application, true)
  }
  return own
}

export function titlesOf(world: World, member: Member): string[] {
  // Must run before member.rztx is read below, since it may set that title. The set then drops the
  // repeat.
  const approved = applicationsOf(world, member).filter(({ status }) => status === 1)
  return [...new Set([member.rztx, ...approved.map(({ title }) => title)])].filter(Boolean)
}
