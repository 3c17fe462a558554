import { asRecords, type DataRecord } from '@/kit/data'
import { flag, number, optionalNumber, record, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, Switch } from './arguments'
import { announce, announced } from './changes'
import { checkPost } from './posts'
import { boardList, boardName, type BoardPage } from './records/boardList'
import { directoryFields } from './records/forum'
import { count, id } from './records/kinds'
import { type FollowUserRow, type nameFields, readFollowUser } from './records/member'

// Moderating a board: its posts, members and statistics. See also `moderationQueues` and `mutes`.

/** The marks that moderators set, and the field of a post that holds each. */
export const MARK_FIELDS = {
  index_top: 'index_top',
  top: 'is_top',
  detail_top: 'detail_top',
  essence: 'is_essence',
  recommend: 'is_recommend',
  light: 'high_light',
} as const

export type Mark = keyof typeof MARK_FIELDS
export type Pin = 'index_top' | 'top' | 'detail_top'

const PINS: string[] = ['index_top', 'top', 'detail_top'] satisfies Pin[]

export interface PostManagement {
  /** The post. */
  id: Id
  type: Mark | 'reward'
  is_on: Switch
  /** Days, or a date when `custom` is 1. */
  end_time?: Id
  custom?: Switch
  /** `flag` names the kind of points. */
  reward?: { flag: string; num: number }[]
  reward_explain?: string
}

/**
 * After a lost answer the next reward counts as the same, also if it offers more: with `isRepeat`, the author may have got
 * what the first one said.
 */
export async function forumManagement(change: PostManagement): Promise<{ info: string; isRepeat?: boolean }> {
  const { id, type, is_on } = change
  const fields = {
    type,
    is_on,
    id,
    end_time: change.end_time ?? '',
    reward: change.reward,
    reward_explain: change.reward_explain,
    custom: change.custom,
  }
  const repeat = type === 'reward' ? { once: { id, type } } : 'harmless'
  const request = http
    .change('/agapi/com/management', fields, repeat)
    .then((reply) => ({ info: infoOf(reply), isRepeat: reply.isRepeat }))
  const mark = type === 'reward' ? {} : { [MARK_FIELDS[type]]: is_on === 1 }
  const outcome = await announced(request.catch(checkPost(id)), 'postChanged', String(id), mark)
  if (PINS.includes(type)) announce('refreshlist')
  return outcome
}

const myBoard = record({
  /** The moderator's rank, such as "超级版主". */
  level: text,
  forum: record({ ...directoryFields, member_count: count, is_official: flag }),
})
export type ModeratedBoard = ReturnType<typeof myBoard>

/** The boards that the member moderates. */
export const myForumAdminList = () => http.post('/agapi/com/myForumAdminList').then(rowsOf(myBoard))

/** Not every answer has their count of followers, and some have only a large picture. */
const moderators = (value: unknown) =>
  asRecords(value).map(({ avatar, avatar_256, ...row }) => ({
    ...readFollowUser({ ...row, avatar: avatar || avatar_256 }),
    fans: row.fans === undefined ? undefined : count(row.fans),
  }))
export type Moderator = Pick<FollowUserRow, keyof typeof nameFields | 'avatar_128'>

/** `adminTwo` are the super moderators. */
export const forumAdminList = ({ fid, type = '' }: { fid: Id; type?: string }) =>
  http
    .post('/agapi/com/forumAdminList', { fid, type })
    .then(dataOf(record({ adminOne: moderators, adminTwo: moderators, adminThree: moderators })))

export const forumAdminApply = ({ fid, reason }: { fid: Id; reason: string }) =>
  http.change('/agapi/com/forumAdminApply', { fid, reason }, 'once').then(infoOf)

/** Members, posts and comments. */
const counts = record({ fans: count, thread: count, post: count })
const statistics = record({
  yesterday: counts,
  history: counts,
  /** The length of each queue, where it is known. */
  pending: record({
    review: optionalNumber,
    report: optionalNumber,
    member: optionalNumber,
    admin: optionalNumber,
  }),
})
export type BoardStatistics = ReturnType<typeof statistics>

export const forumInfoAdmin = ({ fid }: { fid: Id }) =>
  http.post('/agapi/com/forumInfoAdmin', { fid }).then(dataOf(statistics))

const boardMember = ({ id, user, is_fans }: DataRecord) => ({
  id: text(id),
  user: { ...readFollowUser(user), is_follow: flag(is_fans) },
})
export type BoardMemberRow = ReturnType<typeof boardMember>

export const forumAdminMemberList = ({ fid, page, row, keyword }: BoardPage & { keyword: string }) =>
  http.post('/agapi/com/forumAdminMemberList', { fid, page, row, keyword }).then(rowsOf(boardMember))

export const removeForumMember = ({ fid, uid }: { fid: Id; uid: Id }) =>
  announced(
    http.change('/agapi/com/removeForumMember', { fid, uid }, 'harmless').then(infoOf),
    'boardChanged',
    String(fid),
  )

/**
 * The reasons offered for deleting a post.
 * @public
 */
export const getDelateReason = () =>
  http.post('/agapi/com/getDeleteReason').then(rowsOf(record({ id: text, name: siteWord })))

const scoreLog = record({
  id: text,
  create_time: text,
  /** Who gave it. */
  admin_name: siteWord,
  do_uid: id,
  do_nickname: text,
  /** The action in words. */
  from: siteWord,
  uid: id,
  nickname: text,
  /** 1 post, 2 short post, otherwise a video. */
  type: number,
  tid: text,
  thread: record({ summary: text }),
  /** What was given, in words. */
  reword: siteWord,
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
