import { refuse, type RiderCall } from '../../frame'
import { DAY, timeText } from '../time'
import { part, type World } from '../world'
import { type Board, boards } from './boards'
import { type Member, members } from './members'
import type { Post } from './post'
import { posts } from './posts'
import { SAMPLE } from './samplePosts'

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
export const mutes = part((world): Mute[] => {
  const [[board], member] = [boards(world), members(world).all.at(-3)]
  return board && member ? [{ id: 1, member, board, days: 7, end: world.now + 4 * DAY, reason: '广告' }] : []
})
export const rewards = part((world): Reward[] => {
  const [[moderator], post] = [members(world).all, posts(world).byId(SAMPLE.article)]
  const reason = '路书写得很细，照着骑就行'
  return moderator && post ? [{ id: 1, moderator, post, points: 20, reason, time: world.now - DAY }] : []
})

/** Refuses a member who is muted in that board, or on the whole site. */
export function mustNotBeMuted(world: World, member: Member, board?: Board): void {
  if (world.setting('muted', false)) refuse(400, '您已被禁言，暂时不能发言')
  const mute = mutes(world).find((it) => it.member === member && it.board === board && it.end > world.now)
  if (mute) refuse(400, `您已被禁言，解禁时间：${timeText(mute.end)}`)
}

/** Answers the question that a page asks before it offers to publish. */
export function mayPublish({ world, rider }: RiderCall) {
  mustNotBeMuted(world, members(world).of(rider))
  return { info: '' }
}
