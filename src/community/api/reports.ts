/*
 * Loads the reasons to choose from, then sends a report that carries one of them. The three
 * senders share the fields of `Report` and differ in their path and in `content`, which reports on
 * a post or comment add. Each picks its fields by name, so extra properties of the argument aren't
 * sent.
 */
import { record, text } from '@/kit/fields'
import { http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'

// Reporting posts, comments and members to the community's team.

export const getReportReason = () =>
  http.post('/agapi/user/getReportReason').then(rowsOf(record({ id: text, name: siteWord })))

export interface Report {
  to_uid: Id
  reason: Id
  /**
   * Goes along with `reason`, which stays required even when this is filled in.
   */
  other_reason?: string
}

export const reportUser = ({ to_uid, reason, other_reason }: Report) =>
  http.change('/agapi/user/reportUser', { to_uid, reason, other_reason }, 'once').then(infoOf)

/** `content` is the post's id. */
export const reportForum = ({ to_uid, content, reason, other_reason }: Report & { content: Id }) =>
  http.change('/agapi/user/reportForum', { to_uid, content, reason, other_reason }, 'once').then(infoOf)

/** `content` is the comment's id. */
export const reportComment = ({ to_uid, content, reason, other_reason }: Report & { content: Id }) =>
  http.change('/agapi/user/reportComment', { to_uid, content, reason, other_reason }, 'once').then(infoOf)
