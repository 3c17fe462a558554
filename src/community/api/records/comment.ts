import { asRecord, asRecords, isRecord } from '@/kit/data'
import { flag, readAll, record, type RecordOf, text } from '@/kit/fields'
import { siteWord } from '@/community/core/siteWords'
import { addresses, count, id } from './kinds'
import { authorFields, type PostAuthor } from './member'
import { mentions } from './post'

/** Undefined once the writer's account is gone. */
const writer = (value: unknown): PostAuthor | undefined =>
  isRecord(value) ? readAll(authorFields, value) : undefined

const replyFields = {
  id: text,
  tid: id,
  user: writer,
  author_uid: id,
  /** "" unless it is anonymous. */
  nameless_id: id,
  /** The viewer wrote it, though it is anonymous. */
  is_postReply_author: flag,
  /** With line breaks and the codes of emoji. */
  content: text,
  image_artwork_master: addresses,
  time: siteWord,
  is_support: flag,
  support_count: count,
  is_at: flag,
  at_user: mentions,
  at_department: mentions,
  /** Whom a reply answers. */
  to_user: writer,
}

/** A reply under a comment. */
export type FloorReply = RecordOf<typeof replyFields>
export const readFloorReply = record(replyFields)

const commentFields = {
  ...replyFields,
  comment_count: count,
  /** The first of its replies. */
  comment: (value: unknown): FloorReply[] => asRecords(value).map(readFloorReply),
  is_accept: flag,
  is_top: flag,
  /** "author" marks the asker's addition to the question. */
  commentType: text,
}
/** A comment on a post or an activity; under a question also an answer. */
export type CommentRecord = RecordOf<typeof commentFields>
const readFields = record(commentFields)

/** The pictures of what an asker adds to a question may come as `image`. */
export function readComment(value: unknown): CommentRecord {
  const data = asRecord(value)
  return readFields({ ...data, image_artwork_master: data.image_artwork_master || data.image })
}
