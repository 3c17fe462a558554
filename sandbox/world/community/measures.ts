import { refuse } from '../../frame'
import { timeText } from '../time'
import { part, type World } from '../world'
import type { Board } from './boards'
import type { Member } from './members'
import type { Post } from './post'

export interface Mute {
  id: number
  member: Member
  board: Board
  days: number
  end: number
  reason: string
}

export interface Reward {
  id: number
  moderator: Member
  post: Post
  points: number
  reason: string
  time: number
}

/** What moderators have done to members, the latest first. */
export const mutes = part((): Mute[] => [])
export const rewards = part((): Reward[] => [])

/** Refuses a member who is muted in that board. */
export function mustNotBeMuted(world: World, member: Member, board?: Board): void {
  const mute = mutes(world).find((it) => it.member === member && it.board === board && it.end > world.now)
  if (mute) refuse(400, `您已被禁言，解禁时间：${timeText(mute.end)}`)
}
