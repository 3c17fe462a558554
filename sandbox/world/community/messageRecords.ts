/*
 * Shapes inbox messages about comments, likes, follows and mentions for the member who reads them.
 * Each builder takes the call, because the records of posts, comments and users depend on the
 * viewer. Mentions reuse the message about a comment and replace its times with whole seconds.
 */
import type { RiderCall } from '../../frame'
import { commentRecord } from './commentRecords'
import type { Message } from './inbox'
import { memberOf, userRecord } from './members'
import type { Comment, Post } from './post'
import { postRecord } from './postRecords'
import { bit, sinceText, viewOf } from './records'

/**
 * Finds the comment that has this one among its replies, or undefined for a comment directly on
 * the post. It compares by identity, so a copy would never be found.
 */
const floorOf = (comment: Comment) => comment.post.comments.find(({ replies }) => replies.includes(comment))

/** The post that a message is about, with the setting that its reply bar needs. */
function quotedPost(call: RiderCall, post: Post, kindName = '帖子') {
  const { id, type, user, image, title, summary, nameless_id } = postRecord(post, viewOf(call))
  const detail_thread = { is_support_reply_nameless: bit(post.takesNamelessComments) }
  const type_name = { name: kindName }
  return { tid: id, type, user, nameless_id, image, title, summary, detail_thread, type_name }
}

/** The message about a comment. For a reply, it quotes the comment that was replied to. */
export function commentMessage(call: RiderCall, comment: Comment) {
  const { user, content, image, time } = commentRecord(comment, viewOf(call))
  const floor = floorOf(comment)
  return {
    id: comment.id,
    user,
    create_time: time,
    own_post_id: comment.id,
    own_post_content: { content, image },
    post: quotedPost(call, comment.post),
    post_id: floor?.id ?? 0,
    post_content: floor ? commentRecord(floor, viewOf(call)) : [],
  }
}

/** The message about a like or a follow. */
export function interaction(call: RiderCall, { id, author, time, post, comment }: Message) {
  // A follow has neither post nor comment, so both fields are empty lists. Without a comment the
  // kind name is undefined, and the default of `quotedPost` applies.
  return {
    id,
    user: userRecord(author, call.origin, memberOf(call)),
    create_time: sinceText(time, call.now),
    post: post ? quotedPost(call, post, comment && '评论') : [],
    post_content: comment ? commentRecord(comment, viewOf(call)) : [],
  }
}

/**
 * A mention in a post itself has only the thread; one in a comment has the comment as its post
 * too.
 */
export function mention(call: RiderCall, { id, post, comment }: Message) {
  const thread = post && { ...postRecord(post, viewOf(call)), create_time: Math.floor(post.time / 1000) }
  if (!comment) return { id, user: thread?.user, post: [], thread }
  const { user, own_post_id, post_id, post_content } = commentMessage(call, comment)
  // A comment that lists no mentions is shown as mentioning the reader. The change is made on a
  // copy, so the stored comment keeps its own list.
  const record = commentRecord(
    { ...comment, mentions: comment.mentions?.length ? comment.mentions : [memberOf(call)] },
    viewOf(call),
  )
  const create_time = Math.floor(comment.time / 1000)
  return { id, user, own_post_id, post_id, thread, post: { ...record, create_time, post_content } }
}
