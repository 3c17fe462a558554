import { asRecords, isRecord } from '@/kit/data'
import { flag, number, optionalNumber, record, text, unlessZero } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery, Switch } from './arguments'
import { announced } from './changes'
import { addresses, id, owned, pictures } from './records/kinds'
import { authorFields } from './records/member'
import { postFields } from './records/post'
import { optional } from './unreadMessages'

export const readAllMessage = () =>
  http.change('/agapi/commessage/readAllMessage', undefined, 'harmless').then(infoOf)

const officialMessage = record({
  id: text,
  create_time: siteWord,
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
  title: siteWord,
  content: siteWord,
  create_time: siteWord,
  /** The kind of notice, which decides the page that it opens. "invite" needs an answer. */
  route: text,
  /** 2 pending, 1 accepted, 0 declined. */
  invite_status: optionalNumber,
  thread_id: id,
  link_id: id,
})
export type SystemNotice = ReturnType<typeof systemNotice>

/** System notifications about orders, points, posts and invitations. */
export const getNotifyMessage = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getNotifyMessage', { page, row }).then(rowsOf(systemNotice))

/** Accepts or declines an invitation. */
export const inviteMessage = ({ id, status }: { id: Id; status: Switch }) =>
  // The notice doesn't name the board.
  announced(
    http.change('/agapi/Commessage/inviteMessage', { id, status }, 'harmless').then(infoOf),
    'boardChanged',
  )

const customMessage = record({ id: text, title: text, content: text, create_time: siteWord, url: text })

/** Messages from the team's own channel. */
export const getMessageNotice = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getMessageNotice', { page, row }).then(rowsOf(customMessage))

const quotedComment = optional(record({ user: record(authorFields), content: text }))

const interactionFields = {
  id: text,
  user: optional(record(authorFields)),
  author_uid: id,
  create_time: siteWord,
  /** The comment that the message brings. */
  own_post_id: id,
  own_post_content: record({ content: text, image: addresses }),
  post: optional(
    record({
      tid: id,
      type: number,
      user: record(authorFields),
      title: text,
      summary: text,
      image: addresses,
      type_name: record({ name: siteWord }),
      /** An anonymous post has it here, beside its author, or in `detail_thread`. */
      nameless_id: id,
      detail_thread: record({ is_support_reply_nameless: flag, nameless_id: id }),
    }),
  ),
  /** The comment that was liked or replied to, if it wasn't the post itself. */
  post_id: id,
  post_content: quotedComment,
}
const interaction = owned(record(interactionFields))
export type InteractionMessage = ReturnType<typeof interaction>

/** Comments by `type`: 1 received, 2 written by the member. */
export const getCommentMessage = ({ page, row, type }: PageQuery & { type: 1 | 2 }) =>
  http.post('/agapi/Commessage/getCommentMessage', { page, row, type }).then(rowsOf(interaction))

export const getSupportMessage = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getSupportMessage', { page, row }).then(rowsOf(interaction))

const goodsVisit = record({
  id: text,
  user: record(authorFields),
  create_time: siteWord,
  post: record(postFields),
})

/** Who has looked at the goods in the member's posts. */
export const getInteractiveMessage = () =>
  http.post('/agapi/Commessage/getInteractiveMessage').then(rowsOf(goodsVisit))

/** Undefined for a member who can't be followed back. */
const followState = (value: unknown) =>
  [0, 1].includes(optionalNumber(value) ?? NaN) ? flag(value) : undefined

const newFollower = owned(
  record({ id: text, user: record({ ...authorFields, is_follow: followState }), create_time: siteWord }),
)

export const getNewFollow = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getNewFollow', { page, row }).then(rowsOf(newFollower))

const newPost = record({ id: text, post: record(postFields), send_time: siteWord })

/** New posts of those whom the member follows. */
export const getNewDynamic = ({ page, row }: PageQuery) =>
  http.post('/agapi/Commessage/getNewDynamic', { page, row }).then(rowsOf(newPost))

const mentioningComment = record({
  ...postFields,
  tid: id,
  user: record({ ...authorFields, forum_admin_one: flag, forum_admin_two: flag }),
  content: text,
  image: (value: unknown) => pictures(addresses(value)),
  /** What comments have in place of a post's `create_time`. */
  time: siteWord,
  is_at: unlessZero,
  type_name: record({ type: text }),
  /** Set for a reply, also if the comment above it is gone by now. */
  post_content: (value: unknown) => value !== undefined && value !== '',
})
export type MentioningComment = ReturnType<typeof mentioningComment>

/** Undefined when the post itself mentions the member. */
function commentOfMention(value: unknown): MentioningComment | undefined {
  const mentionsNobody = isRecord(value) && Array.isArray(value.at_user) && !value.at_user.length
  return mentionsNobody ? undefined : optional(mentioningComment)(value)
}

const mention = owned(
  record({ id: text, own_post_id: id, post_id: id, post: commentOfMention, thread: record(postFields) }),
)
export type AtMessage = ReturnType<typeof mention>

export const getAtMyMessage = (page: number, row = 20, type = 1) =>
  http
    .post('/agapi/Commessage/messageAt', { page, row, type })
    .then(dataOf(({ notice }) => asRecords(notice).map(mention)))
