import { flag, number, record, type RecordOf, records, text } from '@/kit/fields'
import { dataOf, http, infoOf, requestCache, rowsOf } from '@/community/core/http'
import type { Id, PageQuery, Switch } from './arguments'
import { directoryFields } from './records/forum'
import { count } from './records/kinds'
import { authorFields, nameFields, readFollowUser } from './records/member'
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

/** The boards that the member moderates. */
export const myForumAdminList = () => http.post('/agapi/com/myForumAdminList').then(rowsOf(myBoard))

const moderators = records({ ...nameFields, avatar_128: text })
export type Moderator = ReturnType<typeof moderators>[number]

export const forumAdminList = ({ fid, type = '' }: { fid: Id; type?: string }) =>
  http
    .post('/agapi/com/forumAdminList', { fid, type })
    .then(dataOf(record({ adminOne: moderators, adminTwo: moderators, adminThree: moderators })))

export const forumAdminApply = ({ fid, reason }: { fid: Id; reason: string }) =>
  http.post('/agapi/com/forumAdminApply', { fid, reason }).then(infoOf)

/** Today's figures of a board, for its moderators. */
export const forumInfoAdmin = ({ fid }: { fid: Id }) =>
  http
    .post('/agapi/com/forumInfoAdmin', { fid })
    .then(dataOf(record({ post_count: count, member_count: count, today_post: count, today_member: count })))

const applicationFields = {
  id: text,
  user: record(authorFields),
  reason: text,
  create_time: text,
  /** 0 pending, 1 accepted, 2 refused. */
  status: number,
}
export type Application = RecordOf<typeof applicationFields>

interface BoardPage extends PageQuery {
  fid: Id
}

/** Applications to moderate a board; with `type` "member", applications to join it. */
export const forumAdminApplyList = ({ fid, page, row, type }: BoardPage & { type?: string }) =>
  http
    .post('/agapi/com/forumAdminApplyList', { fid, page, row, type })
    .then(rowsOf(record(applicationFields)))

type Review = { id: Id; status: Id; reason?: string }

export const reviewForumAdmin = ({ id, status, reason }: Review) =>
  http.post('/agapi/com/reviewForumAdmin', { id, status, reason }).then(infoOf)

export const reviewForumMember = ({ id, status, reason }: Review) =>
  http.post('/agapi/com/reviewForumMember', { id, status, reason }).then(infoOf)

export const forumAdminMemberList = ({ fid, page, row }: BoardPage) =>
  http.post('/agapi/com/forumAdminMemberList', { fid, page, row }).then(rowsOf(readFollowUser))

/** Posts that wait for a review. */
export const reviewPostContentList = ({ fid, page, row }: BoardPage) =>
  http.post('/agapi/com/reviewPostContentList', { fid, page, row }).then(rowsOf(readPost))

export const reviewThreadContentApply = ({ id, status, reason }: Review) =>
  http.post('/agapi/com/reviewThreadContentApply', { id, status, reason }).then(infoOf)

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

/** The reasons offered for deleting a post. */
export const getDelateReason = () =>
  http.post('/agapi/com/getDeleteReason').then(rowsOf(record({ id: text, name: text })))

interface Mute {
  uid: Id
  fid: Id
  /** The ids of a length and a reason of `ForbiddenSetting`; the reason 0 stands for `other_reason`. */
  time: Id
  prohibit_reason: Id
  other_reason: string
}

export const prohibit = ({ uid, fid, time, prohibit_reason, other_reason }: Mute) =>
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
  forum_name: record({ id: text, name: text, type: text }),
})
export type MuteRecord = ReturnType<typeof ban>

export const getBanUserList = ({ fid, page, row }: BoardPage) =>
  http.post('/agapi/com/getBanUserList', { fid, page, row }).then(rowsOf(ban))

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
  forum: record({ name: text }),
})
export type PointsRewardRecord = ReturnType<typeof scoreLog>

/** The points that moderators have given to authors. */
export const getforumadminscoreloglist = ({ fid, page, row }: BoardPage) =>
  http.post('/agapi/com/forumAdminScoreLogList', { fid, page, row }).then(rowsOf(scoreLog))

/** What moderators of the community may do. */
export const getAdminSet = () =>
  http
    .post('/agapi/com/getAdminSet')
    .then(dataOf(record({ review_post: flag, review_member: flag, prohibit: flag, reward: flag })))
