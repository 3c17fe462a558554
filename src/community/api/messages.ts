import { asRecords, type DataRecord } from '@/kit/data'
import { flag, number, readAll, record, type RecordOf, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import type { Id, PageQuery, Switch } from './arguments'
import { addresses, id, owned } from './records/kinds'
import { authorFields } from './records/member'
import { mentions, postFields } from './records/post'

const messageFields = { id: text, title: text, content: text, route: text, thread_id: id, link_id: id }
/** Shown in a banner while the community is open; the rest of the record tells where it leads. */
export type PopupMessage = RecordOf<typeof messageFields> & DataRecord

export const getMessageList = () =>
  http
    .post('/agapi/Commessage/getMessageList', {})
    .then(rowsOf((row): PopupMessage => ({ ...row, ...readAll(messageFields, row) })))

const unread = { is_read: number, title: text, content: text, send_time: text, create_time: text }
const latest = record({ content: text, send_time: text })
const countFields = {
  /** The total of unread messages. */
  message_count: number,
  at_message: record(unread),
  reply_count: number,
  reply: latest,
  support_count: number,
  support: latest,
  follow_count: number,
  follow: latest,
  im_count: number,
  im_message: text,
  message_new: record(unread),
  message: record(unread),
  notice: record(unread),
  message_new_send: record(unread),
  message_register: record({
    user: record({ uid: text, nickname: text, avatar_256: text }),
    title: text,
    send_time: text,
  }),
}
export type MessageCounts = RecordOf<typeof countFields>

/** The unread count and the latest message of each kind. */
export const getIndexMessageInfo = () =>
  http
    .post('/agapi/Commessage/getIndexMessageInfo', {})
    .then(dataOf((data): MessageCounts => readAll(countFields, data)))

export const readAllMessage = () => http.post('/agapi/commessage/readAllMessage').then(infoOf)
export const setReadOne = (id: Id) => http.post('/agapi/Commessage/setReadOne', { id }).then(infoOf)

const officialMessage = record({
  id: text,
  create_time: text,
  logo: text,
  title: text,
  summary: text,
  /** The post that it leads to. */
  tid: id,
})
export type NoticeMessage = ReturnType<typeof officialMessage>

/** Announcements from the community's team to all members. */
export const getOfficialMessage = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getOfficialMessage', { page, row }).then(rowsOf(officialMessage))

const systemNotice = record({
  id: text,
  title: text,
  content: text,
  create_time: text,
  /** The kind of notice, which decides the page that it opens. "invite" needs an answer. */
  route: text,
  /** 2 pending, 1 accepted, 0 declined. */
  invite_status: number,
  thread_id: id,
  link_id: id,
  is_read: flag,
})
export type SystemNotice = ReturnType<typeof systemNotice>

/** System notifications about orders, points, posts and invitations. */
export const getNotifyMessage = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getNotifyMessage', { page, row }).then(rowsOf(systemNotice))

/** Accepts or declines an invitation. */
export const inviteMessage = ({ id, status }: { id: Id; status: Switch }) =>
  http.post('/agapi/Commessage/inviteMessage', { id, status }).then(infoOf)

/** Messages from the team's own channel. */
export const getMessageNotice = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getMessageNotice', { page, row }).then(rowsOf(officialMessage))

const interaction = owned(
  record({
    id: text,
    user: record(authorFields),
    create_time: text,
    own_post_id: id,
    /** The comment that the other member wrote. */
    own_post_content: record({ content: text, image: addresses }),
    post_id: id,
    post: record({ tid: id, title: text, image: addresses, type_name: record({ name: text }) }),
    /** The post or comment that it refers to. */
    post_content: record({ content: text, image: addresses }),
  }),
)
export type InteractionMessage = ReturnType<typeof interaction>

/** Comments by `type`: 1 received, 2 written by the member. */
export const getCommentMessage = ({ page, row, type }: PageQuery & { type: 1 | 2 }) =>
  http.post('/agapi/Commessage/getCommentMessage', { page, row, type }).then(rowsOf(interaction))

export const getSupportMessage = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getSupportMessage', { page, row }).then(rowsOf(interaction))

export const getInteractiveMessage = () =>
  http.post('/agapi/Commessage/getInteractiveMessage').then(rowsOf(interaction))

/** The member's new followers. */
export const getNewFollow = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getNewFollow', { page, row }).then(rowsOf(interaction))

const newPost = record({ id: text, post: record(postFields), send_time: text })

/** New posts of those whom the member follows. */
export const getNewDynamic = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getNewDynamic', { page, row }).then(rowsOf(newPost))

/** Messages that arrived since the last check, for the banner. */
export const getNewMessage = () => http.post('/agapi/Commessage/getNewMessage').then(rowsOf(systemNotice))

const mention = owned(
  record({
    id: text,
    user: record(authorFields),
    /** The comment that holds the mention, and the second reply target. */
    own_post_id: id,
    post_id: id,
    /** Empty when the post itself mentions the member. */
    post: record({ id: text, content: text, image: addresses, at_user: mentions }),
    thread: record(postFields),
  }),
)
export type AtMessage = ReturnType<typeof mention>

export const getAtMyMessage = (page: number, row = 20, type = 1) =>
  http
    .post('/agapi/Commessage/messageAt', { page, row, type })
    .then(dataOf(({ notice }) => asRecords(notice).map(mention)))
