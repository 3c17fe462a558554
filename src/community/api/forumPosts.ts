import { http, infoOf } from '@/community/core/http'
import { type Id, only, type Switch } from './arguments'
import { checkComment, renewComments } from './comments'
import { emptyPost, type PublishPayload, sendThread } from './publishing'

// The variants that the board and post pages send. They have other fields than those in `publishing` and `comments`.

// prettier-ignore
const postFields = [
  'fid', 'class_id', 'type', 'title', 'content', 'artificial', 'image', 'from', 'id', 'product_id',
  'video_id', 'video_cover', 'video_url', 'video_time', 'uid', 'is_weibo', 'audio_id', 'audio_url', 'audio_time',
  'oid', 'topic', 'column_id', 'cover', 'is_attention_at', 'at_attention_user',
  'send_message', 'send_user', 'send_department', 'is_see', 'see_user', 'see_department', 'draft', 'draft_id',
  'is_at', 'at_user', 'at_department', 'content_pay', 'content_rate', 'file_pay', 'picture_pay',
  'pay_type', 'pay_amount',
] as const

/**
 * Resolves with the message to show.
 * @public
 */
export const sendNormalPost = (post: PublishPayload) =>
  sendThread(only(post, postFields, { ...emptyPost, video_time: '' })).then(infoOf)

export interface ReplyPayload {
  thread_id: Id
  content: string
  /** Uploaded pictures, as JSON. */
  image?: string
  /** The comment that the reply goes under, and who is answered. */
  to_reply_id?: Id
  to_reply_uid?: Id
  /** The reply under that comment which is answered, if it is one. */
  to_reply_second_id?: Id
  is_nameless?: Switch
  is_at?: Switch
  /** Ids with commas. */
  at_user?: string
  at_department?: string
  /** The writer wants a person to review what the automatic audit refused. */
  artificial?: 1
}

// prettier-ignore
const replyFields = [
  'thread_id', 'content', 'to_reply_uid', 'to_reply_id', 'to_reply_second_id', 'image', 'is_nameless', 'artificial',
  'is_at', 'at_user', 'at_department',
] as const

export const postAdd = (reply: ReplyPayload) =>
  http
    .change('/agapi/com/postAdd', only(reply, replyFields, {}), 'once')
    .then(infoOf)
    .catch(checkComment(reply.to_reply_second_id))
    .finally(() => renewComments(reply))
