import { asRecord, asRecords, isRecord } from '@/kit/data'
import { flag, number, record, type RecordOf, records, text } from '@/kit/fields'
import { dataOf, http, infoOf, requestCache, rowsOf } from '@/community/core/http'
import type { Id, PageQuery, Switch } from './arguments'
import { readComment } from './records/comment'
import { directoryFields } from './records/forum'
import { count, id } from './records/kinds'
import { authorFields, type FollowUserRow, type nameFields, readFollowUser } from './records/member'
import { readPost } from './records/post'

// Moderators' operations, and applications to become a moderator.

export interface PostManagement {
  /** The post. */
  id: Id
  type: 'index_top' | 'top' | 'detail_top' | 'essence' | 'recommend' | 'light' | 'reward'
  is_on: Switch
  /** Days, or a date when `custom` is 1. */
  end_time?: Id
  custom?: Switch
  /** `flag` names the kind of points. */
  reward?: { flag: string; num: number }[]
  reward_explain?: string
}

export const forumManagement = (change: PostManagement) =>
  http
    .post('/agapi/com/management', {
      type: change.type,
      is_on: change.is_on,
      id: change.id,
      end_time: change.end_time ?? '',
      reward: change.reward,
      reward_explain: change.reward_explain,
      custom: change.custom,
    })
    .then(infoOf)
    .finally(requestCache.removeAllListCache)

const myBoard = record({
  /** The moderator's rank, such as "超级版主". */
  level: text,
  forum: record({ ...directoryFields, member_count: count, is_official: flag }),
})
export type ModeratedBoard = ReturnType<typeof myBoard>

/** The boards that the member moderates. */
export const myForumAdminList = () => http.post('/agapi/com/myForumAdminList').then(rowsOf(myBoard))

const moderators = (value: unknown) => asRecords(value).map(readFollowUser)
export type Moderator = Pick<FollowUserRow, keyof typeof nameFields | 'avatar_128'>

/** `adminTwo` are the super moderators. */
export const forumAdminList = ({ fid, type = '' }: { fid: Id; type?: string }) =>
  http
    .post('/agapi/com/forumAdminList', { fid, type })
    .then(dataOf(record({ adminOne: moderators, adminTwo: moderators, adminThree: moderators })))

/** @public */
export const forumAdminApply = ({ fid, reason }: { fid: Id; reason: string }) =>
  http.post('/agapi/com/forumAdminApply', { fid, reason }).then(infoOf)

/** Members, posts and comments. */
const counts = record({ fans: count, thread: count, post: count })
const statistics = record({
  yesterday: counts,
  history: counts,
  /** The length of each queue. */
  pending: record({ review: number, report: number, member: number, admin: number }),
})
export type BoardStatistics = ReturnType<typeof statistics>

export const forumInfoAdmin = ({ fid }: { fid: Id }) =>
  http.post('/agapi/com/forumInfoAdmin', { fid }).then(dataOf(statistics))

export interface BoardPage extends PageQuery {
  /** "" for all boards that the member moderates. */
  fid: Id
}

const boardList =
  <Row>(path: string, read: (row: unknown) => Row) =>
  ({ fid, page, row }: BoardPage) =>
    http.post(path, { fid, page, row }).then(rowsOf(read))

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
    http.post(path, { ids, verdict, reason }).then(infoOf).finally(requestCache.removeAllListCache)

const boardName = record({ id, name: text })
export type BoardName = ReturnType<typeof boardName>

const namedMember = record({ uid: id, nickname: text })

const moderatorApplication = record({
  id: text,
  userInfo: namedMember,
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

const report = record({
  id: text,
  /** Who has reported it. */
  user: namedMember,
  author: namedMember,
  /** The reported post, or the post of the reported comment. */
  tid: text,
  is_comment: flag,
  summary: text,
  reason: text,
  create_time: text,
  forum_name: boardName,
})

export const getReportList = boardList('/agapi/com/getReportList', report)
/** "pass" dismisses the reports; "delete" removes what they are about. */
export const reviewReport = decide('/agapi/com/reviewReport')

/** Mutes the authors of what was reported, also anonymous ones, and closes the reports. */
export const muteReported = ({ ids, time, prohibit_reason, other_reason }: MuteTerms & { ids: string[] }) =>
  http.post('/agapi/com/muteReported', { ids, time, prohibit_reason, other_reason }).then(infoOf)

const boardMember = record({
  id: text,
  user: readFollowUser,
  /** Followed by the signed-in member. */
  is_fans: flag,
})
export type BoardMemberRow = ReturnType<typeof boardMember>

export const forumAdminMemberList = ({ fid, page, row, keyword }: BoardPage & { keyword: string }) =>
  http.post('/agapi/com/forumAdminMemberList', { fid, page, row, keyword }).then(rowsOf(boardMember))

export const removeForumMember = ({ fid, uid }: { fid: Id; uid: Id }) =>
  http.post('/agapi/com/removeForumMember', { fid, uid }).then(infoOf)

const reason = records({ id: text, name: text })
const forbiddenFields = {
  reason,
  /** Days. */
  time: records({ id: text, name: text, value: number }),
}
/** What a moderator chooses from when banning a member. */
export type ForbiddenSetting = RecordOf<typeof forbiddenFields>

export const getBanTimeAndReason = () =>
  http.post('/agapi/com/getBanTimeAndReason', {}).then(dataOf(record(forbiddenFields)))

/**
 * The reasons offered for deleting a post.
 * @public
 */
export const getDelateReason = () =>
  http.post('/agapi/com/getDeleteReason').then(rowsOf(record({ id: text, name: text })))

export interface MuteTerms {
  /** The ids of a length and a reason of `ForbiddenSetting`; the reason 0 stands for `other_reason`. */
  time: Id
  prohibit_reason: Id
  other_reason: string
}

export const prohibit = ({
  uid,
  fid,
  time,
  prohibit_reason,
  other_reason,
}: MuteTerms & { uid: Id; fid: Id }) =>
  http.post('/agapi/com/prohibit', { uid, fid, time, prohibit_reason, other_reason }).then(infoOf)

/** Lifts a mute, by its id. */
export const relieveProhibit = ({ id }: { id: Id }) =>
  http.post('/agapi/com/relieveProhibit', { id }).then(infoOf)

/** Rejects with the reason when the member may not publish. */
export const isUserProhibit = () => http.post('/agapi/com/isUserProhibit').then(infoOf)

const ban = record({
  id: text,
  userInfo: record(authorFields),
  time: record({ num: number, time_type: text }),
  end_time: text,
  forum_name: boardName,
})
export type MuteRecord = ReturnType<typeof ban>

export const getBanUserList = boardList('/agapi/com/getBanUserList', ban)

const scoreLog = record({
  id: text,
  create_time: text,
  /** Who gave it. */
  admin_name: text,
  do_uid: text,
  do_nickname: text,
  /** The action in words. */
  from: text,
  uid: text,
  nickname: text,
  /** 1 post, 2 short post, otherwise a video. */
  type: number,
  tid: text,
  thread: record({ summary: text }),
  /** What was given, in words. */
  reword: text,
  explain: text,
  forum: boardName,
})

/** The points that moderators have given to authors. */
export const getforumadminscoreloglist = boardList('/agapi/com/forumAdminScoreLogList', scoreLog)

/**
 * What moderators of the community may do.
 * @public
 */
export const getAdminSet = () =>
  http
    .post('/agapi/com/getAdminSet')
    .then(dataOf(record({ review_post: flag, review_member: flag, prohibit: flag, reward: flag })))
