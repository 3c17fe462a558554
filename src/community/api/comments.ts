import { asFlag, asNumber, type DataRecord } from '@/kit/data'
import { afterRefusal } from '@/kit/state'
import { dataOf, http, infoOf, pageOf, rowsOf } from '@/community/core/http'
import { type Id, only, type Switch } from './arguments'
import { announce, announced } from './changes'
import { renewReplyCount } from './event'
import { renewPost } from './posts'
import { readComment, readFloorReply } from './records/comment'

export interface CommentQuery {
  tid: Id
  page: number
  /** The back-end has a default. */
  row?: number
  /** 1 newest, 2 hot, 3 earliest first. */
  type: number
  /** 1: only what the post's author wrote. */
  lord?: Switch
}

/** Comments on a post; under a question also the answers. */
export const getThreadReply = ({ tid, page, row, type, lord }: CommentQuery) =>
  http.post('/agapi/com/threadReply', { tid, page, row, type, lord }).then((reply) => ({
    ...pageOf(readComment)(reply),
    ...dataOf(({ authorAnswerCount, show_author_list }) => ({
      /** What the asker has added to the question. */
      authorAnswerCount: asNumber(authorAnswerCount),
      show_author_list: asFlag(show_author_list),
    }))(reply),
  }))

/** @public */
export const getThreadReplyInfo = ({ id }: { id: Id }) =>
  http.post('/agapi/com/threadReplyInfo', { id }).then(dataOf(readComment))

/** Undefined when the comment was deleted, which lists that still show it learn, too. */
export const getThreadReplyByPost = ({ post_id }: { post_id: Id }) =>
  http
    .post('/agapi/com/threadReplyByPost', { post_id })
    .then(rowsOf(readComment))
    .then(([comment]) => {
      if (!comment) announce('commentRemoved', String(post_id))
      return comment
    })

/** For the `catch` of a comment's change: lists drop the comment if it was deleted elsewhere. */
export const checkComment = (id?: Id) =>
  afterRefusal(() => id && getThreadReplyByPost({ post_id: id }).catch(() => {}))

/** The replies under a comment, ten a page. */
export const getPostReply = ({ reply_id, page }: { reply_id: Id; page: number }) =>
  http.post('/agapi/com/getPostReply', { reply_id, page }).then(pageOf(readFloorReply))

/** What a comment was written on: a post or an activity, and perhaps another comment. */
export interface CommentPlace {
  thread_id?: Id
  event_id?: Id
  to_reply_id?: Id
}

/** What a comment changes in its post, or why it was refused. All but the first two are a question's. */
function commented(post: DataRecord): DataRecord {
  const { reply_count, is_close_comment, answer_num, accept_answer_id, answer, answer_user } = post
  return { reply_count, is_close_comment, answer_num, accept_answer_id, answer, answer_user }
}

/** Brings the counts, and the first replies under a comment, up to date after one was written or deleted. */
export function renewComments({ thread_id, event_id, to_reply_id }: CommentPlace): void {
  if (event_id) void renewReplyCount(event_id)
  else if (thread_id) void renewPost(thread_id, commented)
  if (!Number(to_reply_id)) return
  getThreadReplyByPost({ post_id: to_reply_id ?? '' }).then(
    (floor) => {
      if (!floor) return
      const { id, comment_count, comment } = floor
      announce('commentChanged', id, { comment_count, comment })
    },
    () => {},
  )
}

export const deleteComment = ({ id, ...place }: CommentPlace & { id: Id }) =>
  announced(
    http.change('/agapi/com/deleteComment', { id }, 'once').then(infoOf).catch(checkComment(id)),
    'commentRemoved',
    String(id),
  ).finally(() => renewComments(place))

/** Pins a comment above the others. */
export const setCommentTop = ({ id, top }: { id: Id; top: Switch }) =>
  http.change('/agapi/com/setCommentTop', { id, top }, 'harmless').then(infoOf).catch(checkComment(id))

export interface CommentPayload {
  thread_id: Id
  content: string
  to_reply_uid?: Id
  to_reply_id?: Id
  /** Uploaded pictures, as JSON. */
  image?: string
  is_nameless?: Switch
  /** The reply under a comment that it answers. */
  to_reply_second_id?: Id
}

// prettier-ignore
const commentFields = [
  'thread_id', 'content', 'to_reply_uid', 'to_reply_id', 'image', 'is_nameless', 'to_reply_second_id',
] as const

/**
 * Sends a comment with fewer fields than `postAdd` of `forumPosts`, which every page uses.
 * @public
 */
export const postAdd = (comment: CommentPayload) =>
  http
    .change('/agapi/com/postAdd', only(comment, commentFields, {}), 'once')
    .then(infoOf)
    .finally(() => renewComments(comment))
