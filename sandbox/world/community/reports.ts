/*
 * Supplies each world with up to two open sample reports, by the last two members, about a post on
 * the first board and that post's last comment.
 */
import { HOUR } from '../time'
import { part } from '../world'
import { boards } from './boards'
import { type Member, members } from './members'
import type { Comment, Post } from './post'
import { posts } from './posts'

/** A complaint about a post, one of its comments, or a member. */
export interface Report {
  id: number
  reporter: Member
  subject: Post | Comment | Member
  reason: string
  time: number
  isOpen: boolean
}

/** The latest first. */
export const reports = part((world): Report[] => {
  const [board] = boards(world)
  // Takes the second match and skips the first. With fewer than two matches both subjects are
  // undefined and the list stays empty.
  const [, post] = posts(world).all.filter((it) => it.board === board && !it.isInReview && it.comments.length)
  const reporters = members(world).all.slice(-2)
  const subjects = [post?.comments.at(-1), post]
  return reporters.flatMap((reporter, place) => {
    const subject = subjects[place]
    const reason = place ? '危险驾驶' : '垃圾广告'
    return subject
      ? { id: 2 - place, reporter, subject, reason, time: world.now - (place + 1) * HOUR, isOpen: true }
      : []
  })
})
