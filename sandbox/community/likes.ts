/*
 * Handles likes on events, posts and comments, and collecting posts. Events keep a plain set of
 * uids, while posts and comments have a `likes` object that also takes the time. A like on a post
 * or comment is reported to its author's inbox, but one on an event isn't.
 */
import { answers, refuse } from '../frame'
import { events } from '../world/community/events'
import { inboxOf } from '../world/community/inbox'
import { memberOf } from '../world/community/members'
import { posts } from '../world/community/posts'
import { eventRecord, viewOf } from '../world/community/records'
import { postOf } from './posts'

// Liking and collecting.

export default answers({
  'POST /agapi/common/doSupport'(call) {
    const { world, data } = call
    const member = memberOf(call)
    const row = Number(data.row)
    if (data.model === 'event') {
      const event = events(world).find(({ id }) => id === row) ?? refuse(400, '活动不存在')
      // Removes the like if there was one and adds it otherwise; the next line reads the new
      // state.
      if (!event.liked.delete(member.uid)) event.liked.add(member.uid)
      const is = event.liked.has(member.uid)
      return { info: is ? '点赞成功' : '取消点赞', support_count: eventRecord(event, viewOf(call)).support }
    }
    const comment =
      data.model === 'reply' ? (posts(world).comment(row) ?? refuse(400, '内容不存在')) : undefined
    // A comment leads to the post it belongs to. Otherwise a post answers to two numbers: post 14
    // is found by row 14 and by row 500014.
    const post =
      comment?.post ??
      posts(world).all.find(({ id }) => id + 500_000 === row || id === row) ??
      refuse(400, '内容不存在')
    const { author, likes } = comment ?? post
    // The toggle runs while the arguments are evaluated, so `deliver` receives its result and the
    // count below is already up to date.
    inboxOf(world, author).deliver(
      'likes',
      { author: member, post, comment },
      likes.toggle(member, world.now),
    )
    return { info: '操作成功', support_count: likes.count }
  },
  'POST /agapi/common/collect'(call) {
    const { collects } = postOf(call, 'tid')
    const member = memberOf(call)
    if (collects.has(member)) return refuse(400, '您已收藏过该内容')
    collects.toggle(member)
    return { info: '收藏成功' }
  },
  'POST /agapi/common/delCollect'(call) {
    const { collects } = postOf(call, 'tid')
    const member = memberOf(call)
    // `toggle` would add the post if it weren't collected, so the check makes repeated removal
    // harmless.
    if (collects.has(member)) collects.toggle(member)
    return { info: '取消收藏成功' }
  },
})
