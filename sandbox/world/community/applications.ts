import { refuse } from '../../frame'
import { part, type World } from '../world'
import type { Board } from './boards'
import type { Member } from './members'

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

/** Applications to join or to moderate a board, the latest first. */
export const applications = part((): Application[] => [])

export const hasApplied = (world: World, { board, member, kind }: Request): boolean =>
  applications(world).some(
    (other) =>
      other.board === board && other.member === member && other.kind === kind && other.status === 'pending',
  )

export function apply(world: World, request: Request, reason = ''): void {
  if (hasApplied(world, request)) refuse(400, '已提交过申请，请等待审核')
  const all = applications(world)
  all.unshift({ ...request, id: all.length + 1, reason, time: world.now, status: 'pending' })
}
