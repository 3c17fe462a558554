import { asRecord } from '@/kit/data'
import { flag, optionalNumber, record, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import { type Id, only, type Switch } from './arguments'
import { announced } from './changes'
import { renewPost } from './posts'
import { id } from './records/kinds'
import { readDraft } from './records/post'

// Publishing posts and questions, and their drafts. A board's pages send fewer fields: see `forumPosts`.

/** Every kind of post, and drafts. Lists of ids are texts with commas. */
export interface PublishPayload {
  /** Set when editing an existing post. */
  id?: Id
  /** 1 post, 2 short post, 6 video, 11 question, 12 answer, 20 moved. */
  type: number
  is_weibo?: Switch
  /** The client that it was written with. */
  from?: string
  uid?: Id

  /** Its board, or "" for the member's own page, and its category in that board. */
  fid?: Id
  class_id?: Id
  /** Its topic. */
  oid?: Id
  topic?: string

  title?: string
  /** HTML. */
  content?: string
  /** Uploaded pictures, as JSON. */
  image?: string
  cover?: string
  /** "big_cover", "left_and_right" or "". */
  cover_mode?: string
  video_id?: string
  video_url?: string
  video_cover?: string
  video_time?: Id
  audio_id?: string
  audio_url?: string
  audio_time?: number
  file_data?: string
  product_id?: Id
  column_id?: Id

  address?: string
  address_city?: string
  address_district?: string
  address_province?: string

  is_see?: Switch
  see_user?: string
  see_department?: string
  look_jurisdiction?: number
  is_nameless?: Switch
  is_anonymity?: Switch
  /** 0 closes the comments. */
  is_close_comment?: Switch
  is_support_reply_nameless?: Switch

  is_at?: Switch
  at_user?: string
  at_department?: string
  is_attention_at?: Switch
  at_attention_user?: string
  send_message?: Switch
  send_user?: string
  send_department?: string

  content_pay?: Switch
  /** What can be read before paying, in percent. */
  content_rate?: number
  file_pay?: Switch
  picture_pay?: Switch
  /** 0 money, 1 points, 2 token. */
  pay_type?: number
  pay_amount?: Id
  reward_open?: Switch

  /** 1 saves a draft, 2 publishes one. */
  draft?: Id
  draft_id?: Id
  /** The author wants a person to review what the automatic audit refused. */
  artificial?: 1
}

/** Defaults for the fields that the back-end requires even when they are empty. */
export const emptyPost: Partial<PublishPayload> = {
  image: '',
  from: '',
  id: 0,
  product_id: 0,
  video_id: '',
  video_cover: '',
  video_url: '',
  audio_id: '',
  audio_url: '',
  oid: '0',
  column_id: 0,
  cover: '',
  is_attention_at: 0,
  at_attention_user: '',
}

// prettier-ignore
const postFields = [
  'fid', 'class_id', 'type', 'title', 'content', 'artificial', 'image', 'from', 'id', 'product_id',
  'video_time', 'video_id', 'video_cover', 'video_url', 'uid', 'is_weibo', 'audio_id', 'audio_url', 'audio_time',
  'oid', 'topic', 'column_id', 'cover', 'is_attention_at', 'at_attention_user',
  'send_message', 'send_user', 'send_department', 'is_see', 'see_user', 'see_department', 'draft', 'draft_id',
  'is_at', 'at_user', 'at_department', 'is_nameless', 'look_jurisdiction', 'is_close_comment',
  'is_support_reply_nameless', 'file_data', 'is_anonymity', 'content_pay', 'content_rate', 'file_pay',
  'picture_pay', 'pay_type', 'pay_amount', 'reward_open', 'cover_mode',
  'address', 'address_city', 'address_district', 'address_province',
] as const

const SAVE_DRAFT = 1

/** Tells the lists of a new post, or of what an edit has changed. */
function published<Sent>(
  request: Promise<Sent>,
  { id: editedId, fid = '', draft }: PublishPayload,
): Promise<Sent> {
  if (Number(draft) === SAVE_DRAFT) return request
  if (Number(editedId)) return request.finally(() => void renewPost(editedId ?? ''))
  return announced(request, 'refreshlist', String(fid))
}

/**
 * Stores a new post or a draft once. Only the first attempt may name the draft that it publishes, so a repeat is known by
 * the rest. An edit is sent each time: the post may have been changed since an equal one got no answer. `first` is an
 * earlier attempt without an answer: only one of the two is carried out.
 */
function sendPost(url: string, post: Partial<PublishPayload>, first: object = post) {
  const isDraft = Number(post.draft) === SAVE_DRAFT
  const isEdit = Number(post.id) > 0 && !isDraft
  const wish = { ...first, draft: isDraft, ...(!isDraft && { draft_id: 0 }) }
  return http.change(url, post, isEdit ? 'harmless' : { once: wish })
}

export const sendThread = (post: Partial<PublishPayload>, first?: object) =>
  sendPost('/agapi/com/sendThread', post, first)

/** Resolves with the message to show, and the id of the post or draft if the back-end names it. */
export const sendNormalPost = (post: PublishPayload, first: object = post) =>
  published(
    sendThread(only(post, postFields, emptyPost), first).then((reply) => ({
      info: infoOf(reply),
      id: id(asRecord(reply.data.data).id),
    })),
    post,
  )

export interface QuestionPayload extends PublishPayload {
  /** What the asker offers, and the kind of points; 10000 are tokens. */
  award_score?: Id
  award_score_type?: Id
}

// prettier-ignore
const questionFields = [
  'fid', 'class_id', 'type', 'title', 'content', 'image', 'from', 'id', 'product_id',
  'video_id', 'video_cover', 'video_url', 'uid', 'is_weibo', 'audio_id', 'audio_url', 'audio_time',
  'oid', 'topic', 'column_id', 'cover', 'is_attention_at', 'at_attention_user',
  'send_message', 'send_user', 'send_department', 'is_see', 'see_user', 'see_department', 'draft', 'draft_id',
  'is_at', 'at_user', 'at_department', 'is_close_comment', 'is_nameless', 'is_support_reply_nameless',
  'look_jurisdiction', 'award_score', 'award_score_type', 'artificial',
  // What a draft remembers of `is_nameless`.
  'is_anonymity',
] as const

const sentQuestion = {
  info: siteWord,
  needPay: flag,
  orderId: text,
  title: siteWord,
  money: text,
  successTip: siteWord,
  threadId: id,
}

/** With a reward the question waits for an order to be paid. */
export const sendNormalQuestion = (question: QuestionPayload, first: object = question) =>
  published(
    sendPost(
      '/agapi/answer/sendQuestion',
      only(question, questionFields, { ...emptyPost, from: 'pc' }),
      first,
    ).then(dataOf(record(sentQuestion))),
    question,
  )

const sitePower = record({
  set_pay_thread: flag,
  visit_jurisdiction: flag,
  nameless_send: flag,
  nameless_comment: flag,
  /** Off: the author decides on anonymous comments. */
  nameless_comment_dominate: flag,
  message_push: flag,
  close_comment: flag,
  upload_file: flag,
  at_friend: flag,
  at_friend_all: flag,
})
export type UserComSitePower = ReturnType<typeof sitePower>

/** What the member may set when publishing that kind: 1 posts, 2 short posts, 3 videos, 12 questions. */
export const getUserComSitePower = ({ t_type }: { t_type: number }) =>
  http.post('/agapi/common/userComSitePower', { t_type }).then(dataOf(sitePower))

/**
 * Whether the member may publish at all; rejects with the reason.
 * @public
 */
export const sendThreadPower = () => http.post('/agapi/com/sendThreadPower').then(infoOf)

export const getTypeDraftList = ({ page, limit = 10, type }: { page: number; limit?: number; type: Id }) =>
  http.post('/agapi/user/getDraftList', { page, limit, type }).then(rowsOf(readDraft))

/**
 * Drafts of every kind.
 * @public
 */
export const getDraftList = ({ page, limit = 10 }: { page: number; limit?: number }) =>
  http.post('/agapi/user/getDraftList', { page, limit }).then(rowsOf(readDraft))

export const getDraftDetail = ({ id, type }: { id: Id; type?: Id }) =>
  http.post('/agapi/com/user_draft_detail', { id, type: type || undefined }).then(dataOf(readDraft))

export const draftDelete = ({ id }: { id: Id }) =>
  announced(http.change('/agapi/user/deleteDraft', { id }, 'once').then(infoOf), 'draftRemoved', String(id))

const address = record({ address: text, address_city: text, address_district: text, address_province: text })

/** Looks up the address at WGS-84 coordinates. Its texts are empty if none is known. */
export const getRealyAddress = ({ lat, lng }: { lat: number; lng: number }) =>
  http.post('/agapi/com/getRealyAddress', { lat, lng }).then(dataOf(address))

/** The main colour of a picture. Its parts are undefined if the back-end can't tell it. */
export const getImageColor = (image: string, is_hex: Switch = 0) =>
  http
    .post('/agapi/common/getImageColor', { image, is_hex })
    .then(dataOf(record({ r: optionalNumber, g: optionalNumber, b: optionalNumber, hex: text })))
