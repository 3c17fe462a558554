import { type DataRecord, isRecord } from '@/kit/data'
import { number, optionalNumber, readAll, record, type RecordOf, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'
import { id } from './records/kinds'

// What tells a member of new messages. The messages themselves load with their pages.

/** The back-end sends an empty list in place of a record that it doesn't have. */
export const optional =
  <T>(read: (value: unknown) => T) =>
  (value: unknown): T | undefined =>
    isRecord(value) ? read(value) : undefined

const messageFields = {
  id: text,
  title: siteWord,
  content: siteWord,
  route: text,
  thread_id: id,
  link_id: id,
}
/** Shown in a banner while the community is open; the rest of the record tells where it leads. */
export type PopupMessage = RecordOf<typeof messageFields> & DataRecord

export const getMessageList = () =>
  http
    .post('/agapi/Commessage/getMessageList', {})
    .then(rowsOf((row): PopupMessage => ({ ...row, ...readAll(messageFields, row) })))

export const setReadOne = (id: Id) =>
  http.change('/agapi/Commessage/setReadOne', { id }, 'harmless').then(infoOf)

/** Despite its name, `is_read` counts the unread messages. */
const unread = { is_read: number, title: text, content: text, send_time: siteWord, create_time: siteWord }
const latest = record({ content: text, send_time: siteWord })
/** What the back-end has put into words itself: "阿橘 提到了你". */
const worded = { ...unread, title: siteWord, content: siteWord }
const deed = record({ content: siteWord, send_time: siteWord })
const countFields = {
  /** The total of unread messages. */
  message_count: optionalNumber,
  at_message: optional(record(worded)),
  reply_count: number,
  reply: latest,
  support_count: number,
  support: deed,
  follow_count: number,
  follow: deed,
  im_count: number,
  im_message: text,
  message_new: record(unread),
  message: record(worded),
  notice: record(unread),
  message_new_send: record(unread),
  message_register: record({
    user: record({ uid: text, nickname: text, avatar_256: text }),
    title: text,
    send_time: siteWord,
  }),
}
export type MessageCounts = ReturnType<typeof readCounts>

export function readCounts(value: unknown) {
  const counts = readAll(countFields, value)
  return { ...counts, message_count: counts.message_count ?? unreadTotal(counts) }
}

/** For a response that has only the counts of each kind. */
function unreadTotal(counts: RecordOf<typeof countFields>): number {
  const { at_message, message_new, message, notice, message_new_send } = counts
  const { reply_count, support_count, follow_count, im_count } = counts
  const inbox = [at_message, message_new, message, notice, message_new_send]
  return inbox.reduce(
    (total, kind) => total + (kind?.is_read ?? 0),
    reply_count + support_count + follow_count + im_count,
  )
}

/** The unread count and the latest message of each kind. */
export const getIndexMessageInfo = () =>
  http.post('/agapi/Commessage/getIndexMessageInfo', {}).then(dataOf(readCounts))
