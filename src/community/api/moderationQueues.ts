import { asRecord, isRecord } from '@/kit/data'
import { flag, number, record, text } from '@/kit/fields'
import { http, infoOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import { announced } from './changes'
import type { MuteTerms } from './mutes'
import { boardList, boardName } from './records/boardList'
import { readComment } from './records/comment'
import { id } from './records/kinds'
import { authorFields, nameFields, nickname } from './records/member'
import { readPost } from './records/post'

// What waits for a moderator's decision: applications, posts in review and reports.

export type Verdict = 'pass' | 'refuse' | 'delete'

export interface Decision {
  ids: string[]
  verdict: Verdict
  /** Needed for a refusal. */
  reason?: string
}

const decide =
  (path: string) =>
  ({ ids, verdict, reason }: Decision) =>
    announced(http.change(path, { ids, verdict, reason }, 'once').then(infoOf), 'refreshlist')

const moderatorApplication = record({
  id: text,
  userInfo: record({ uid: id, nickname }),
  forum_name: boardName,
  /** The applicant's reason. */
  content: text,
  /** Unix seconds. */
  create_time: number,
})

export const forumAdminApplyList = boardList('/agapi/com/forumAdminApplyList', moderatorApplication)
export const reviewForumAdmin = decide('/agapi/com/reviewForumAdmin')

const memberApplication = record({
  id: text,
  user: record(authorFields),
  nameless_id: id,
  forum_name: boardName,
  reason: text,
  create_time: text,
})

export const forumMemberApplyList = boardList('/agapi/com/forumMemberApplyList', memberApplication)
export const reviewForumMember = decide('/agapi/com/reviewForumMember')

/** A post; or a `comment`, with its own id and its post's title. */
function underReview(row: unknown) {
  const { comment } = asRecord(row)
  return { ...readPost(row), comment: isRecord(comment) ? readComment(comment) : undefined }
}

export const reviewPostContentList = boardList('/agapi/com/reviewPostContentList', underReview)
export const reviewThreadContentApply = decide('/agapi/com/reviewThreadContentApply')

const namedMember = record(nameFields)

const report = record({
  id: text,
  /** Who has reported it. */
  user: namedMember,
  author: namedMember,
  /** The reported post, or the post of the reported comment. */
  tid: text,
  is_comment: flag,
  summary: text,
  reason: siteWord,
  create_time: text,
  forum_name: boardName,
})

export const getReportList = boardList('/agapi/com/getReportList', report)
/** "pass" dismisses the reports; "delete" removes what they are about. */
export const reviewReport = decide('/agapi/com/reviewReport')

/** Mutes the authors of what was reported, also anonymous ones, and closes the reports. */
export const muteReported = ({ ids, time, prohibit_reason, other_reason }: MuteTerms & { ids: string[] }) =>
  http.change('/agapi/com/muteReported', { ids, time, prohibit_reason, other_reason }, 'once').then(infoOf)
