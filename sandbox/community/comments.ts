/*
 * Lists, writes, deletes and pins the comments below posts. A listing filters a post's comments by
 * what the viewer may see, sorts them and then lifts the preferred ones to the front before
 * paging. Requests that name an existing comment go through commentOf, which checks access to the
 * post and to the top-level comment. Writing runs through say, which either adds the comment to
 * the post or queues it among the held comments.
 */
import { asList, asText, parseJson } from '@/kit/data'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { audit } from '../world/community/audit'
import { commentRecord } from '../world/community/commentRecords'
import { heldComments } from '../world/community/heldComments'
import { mustNotBeMuted } from '../world/community/measures'
import { type Member, members } from '../world/community/members'
import type { Comment, Post } from '../world/community/post'
import { posts } from '../world/community/posts'
import { type View, viewOf } from '../world/community/records'
import { mayLook, mayManage, moderates, mustRead } from '../world/community/rights'
import { MINUTE } from '../world/time'
import { readablePost } from './posts'

/** `type` 1 puts the newest first, 2 the most popular, 3 the oldest. */
export function sorted(comments: Comment[], type: unknown): Comment[] {
  // Types 2 and 3 return copies, but the default returns the caller's own array, so the result
  // must not be changed in place. Both the default and type 3 rely on comments being stored newest
  // first.
  if (Number(type) === 2) return [...comments].sort((one, other) => other.likes.count - one.likes.count)
  return Number(type) === 3 ? [...comments].reverse() : comments
}

const isSupplement = ({ author, post }: Comment) => post.kind === 'question' && author === post.author

/** Paid answers are shown only to their writer and to those who have paid. */
const isShownTo = (viewer: Member | undefined, comment: Comment) =>
  mayLook(viewer, comment.post) || comment.author === viewer || isSupplement(comment)

/** Ranks the comments that come first in every sort order, such as supplements and the viewer's new comment. */
function precedence(comment: Comment, { viewer, now }: View): number {
  // The checks run from the highest rank down, so a pinned supplement still gets 3. The viewer's
  // own comment ranks 1 for under ten minutes: at nine minutes it is lifted, at exactly ten it is
  // not.
  if (isSupplement(comment)) return 3
  if (comment.isPinned || comment.post.acceptedAnswer === comment.id) return 2
  return comment.author === viewer && now - comment.time < 10 * MINUTE ? 1 : 0
}

export function commentPage(call: Call, found: Comment[]) {
  const view = viewOf(call)
  // toSorted is stable, so comments of equal rank keep the order chosen by type. It also leaves
  // the post's own array untouched.
  const ordered = sorted(found, call.data.type).toSorted(
    (one, other) => precedence(other, view) - precedence(one, view),
  )
  const rows = rowsOfPage(ordered, call.data)
  return { list: rows.map((comment) => commentRecord(comment, view)), totalCount: found.length }
}

function commentOf(call: Call, field: string): Comment {
  const comment = posts(call.world).comment(call.data[field]) ?? refuse(400, '评论不存在')
  mustRead(viewOf(call).viewer, comment.post)
  // For a reply, visibility is decided by the top-level comment it stands under, so replies below
  // a hidden paid answer stay hidden too. A top-level comment stands for itself.
  const floor = comment.post.comments.find(({ replies }) => replies.includes(comment)) ?? comment
  return isShownTo(viewOf(call).viewer, floor) ? comment : refuse(400, '没有权限')
}

/** Writes a comment, or a reply below one. */
export function say({ world, data, rider }: RiderCall, post: Post) {
  // All checks come before draftComment, so a refused comment leaves nothing behind. The function
  // does not check that the rider may read the post; its caller has to.
  mustNotBeMuted(world, members(world).of(rider), post.board)
  audit(data)
  const text = asText(data.content).trim()
  const pictures = asList(parseJson(asText(data.image))).map((picture) => asText(picture))
  if (!text && !pictures.length) return refuse(400, '请输入评论内容')
  // A question takes answers even when its comments are closed.
  if (!post.takesComments && post.kind !== 'question') return refuse(400, '评论已关闭')
  // The more specific target wins: a reply to a reply names the second id, a reply to a top-level
  // comment only the first.
  const answered = posts(world).comment(data.to_reply_second_id) ?? posts(world).comment(data.to_reply_id)
  // Finds the top-level comment that holds the target, so a reply to a reply joins the same thread
  // and never nests deeper. Only this post's comments are searched, so a target under another post
  // finds no floor. Without a target, the fallback asks whether a comment is its own reply, which
  // matches nothing.
  const floor = post.comments.find(
    (comment) => comment === answered || comment.replies.includes(answered ?? comment),
  )
  if (Number(data.to_reply_id) && !floor) return refuse(400, '评论不存在')
  const isNameless = Number(data.is_nameless) === 1
  if (isNameless && !post.takesNamelessComments) return refuse(400, '该内容不允许匿名评论')
  const mentions = asText(data.at_user)
    .split(',')
    .flatMap((uid) => members(world).byId(uid) ?? [])
  // An anonymous writer has no uid, so a reply to them names nobody.
  const to = answered && members(world).byId(data.to_reply_uid)
  const said = { text, pictures, isNameless, mentions, to }
  const comment = posts(world).draftComment(post, members(world).of(rider), said)
  const below = answered && floor
  if (Number(data.artificial) === 1) {
    // The held entry keeps the floor, so the comment's place in the thread is known although it is
    // not yet on the post.
    heldComments(world).unshift({ id: comment.id, comment, below })
    return { info: '已提交人工审核，通过后显示' }
  }
  posts(world).addComment(comment, below)
  return { info: '评论成功' }
}

export default answers({
  'POST /agapi/com/threadReply': open((call) => {
    const post = readablePost(call, 'tid')
    const byAuthor = post.comments.filter(({ author }) => author === post.author)
    const found = Number(call.data.lord) === 1 ? byAuthor : post.comments
    const isQuestion = post.kind === 'question'
    // totalCount overrides the one from commentPage and so must follow the spread. It includes the
    // answers this viewer may not see.
    return {
      ...commentPage(
        call,
        found.filter((comment) => isShownTo(viewOf(call).viewer, comment)),
      ),
      totalCount: found.length,
      authorAnswerCount: isQuestion ? byAuthor.length : 0,
      show_author_list: isQuestion && byAuthor.length > 0,
    }
  }),
  'POST /agapi/com/threadReplyInfo': open((call) => commentRecord(commentOf(call, 'id'), viewOf(call))),
  'POST /agapi/com/threadReplyByPost': open((call) => {
    // An unknown id gives an empty list, while a known one still passes commentOf and may be
    // refused.
    const comment = posts(call.world).comment(call.data.post_id) && commentOf(call, 'post_id')
    return { list: comment ? [commentRecord(comment, viewOf(call))] : [] }
  }),
  'POST /agapi/com/getPostReply': open((call) => {
    const { replies } = commentOf(call, 'reply_id')
    // Only the page number is handed on, so other paging fields in the request have no effect.
    const rows = rowsOfPage(replies, { page: call.data.page })
    return { list: rows.map((reply) => commentRecord(reply, viewOf(call))), count: replies.length }
  }),
  'POST /agapi/com/deleteComment'(call) {
    const comment = commentOf(call, 'id')
    const { viewer } = viewOf(call)
    if (comment.author !== viewer && !mayManage(viewer, comment.post)) return refuse(400, '没有权限')
    posts(call.world).removeComment(comment)
    return { info: '删除成功' }
  },
  'POST /agapi/com/setCommentTop'(call) {
    const comment = commentOf(call, 'id')
    // Writing the comment is not enough here, unlike for deletion.
    if (!moderates(viewOf(call).viewer, comment.post.board)) return refuse(400, '没有权限')
    comment.isPinned = Number(call.data.top) === 1
    return { info: comment.isPinned ? '置顶成功' : '已取消置顶' }
  },
  'POST /agapi/com/postAdd': (call) => say(call, readablePost(call, 'thread_id')),
})
