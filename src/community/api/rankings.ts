import { asList, asRecords, type DataRecord } from '@/kit/data'
import { number, record, text } from '@/kit/fields'
import type { LoadOptions } from '@/kit/state'
import { http, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { PageQuery } from './arguments'
import { count } from './records/kinds'
import { authorFields, nickname } from './records/member'
import { readPost } from './records/post'
import { readTopic } from './records/topic'

const rankedPost = ({ user_nickname, ...post }: DataRecord) => ({
  ...readPost(post),
  user_nickname: nickname(user_nickname),
})
export type ThreadRankEntry = ReturnType<typeof rankedPost>

const rankedMember = record({
  uid: text,
  avatar: text,
  avatar_128: text,
  avatar_icon: text,
  nickname: text,
  score: count,
  score_name: siteWord,
  fans: count,
  /** Followers gained this week. */
  new_fans: count,
  /** The time of today's sign-in. */
  today: text,
  /** Days signed in: in a row, and in all. */
  continuous: number,
  accumulate: number,
  user: record(authorFields),
})
export type MemberRankEntry = ReturnType<typeof rankedMember>

function ranking({ rank_list, ...data }: DataRecord) {
  const rows = asRecords(rank_list)
  const held = (field: string) => asRecords(rows.map((row) => row[field]))
  return {
    ...record({
      /** 1 posts, 2 videos, 3 short posts, 4 news, 5 topics, 6 popularity, 7 searches, 8 points, 9 to 11 signing in. */
      id: number,
      sort: number,
      title_one: siteWord,
    })(data),
    // The ranking's first rows. Only the list that fits its kind is filled.
    posts: held('thread').map(rankedPost),
    topics: held('topic').map(readTopic),
    members: rows.filter(({ uid }) => uid).map(rankedMember),
    keywords: asList(rank_list).filter((row) => typeof row === 'string'),
  }
}
export type RankListEntry = ReturnType<typeof ranking>

export const rankIndexList = (options?: LoadOptions) =>
  http
    .request({ url: '/commonapi/rank/RankList', cache: { cacheTime: 600 }, ...options })
    .then(rowsOf(ranking))

export const rankTopicList = ({ page = 1, row }: { page?: number; row: number }) =>
  http.get('/commonapi/rank/TopicRankList', { page, row }).then(rowsOf(readTopic))

export interface PostRankQuery extends PageQuery {
  /** 1 posts, 2 videos, 3 short posts, 4 news. */
  type: number
  /** 1 a day, 2 a week, 3 thirty days, 4 all time. */
  time_type: number
}

/** The most discussed posts. */
export const rankForumList = ({ type, time_type, page, row }: PostRankQuery) =>
  http.post('/commonapi/rank/ThreadRankList', { type, time_type, page, row }).then(rowsOf(rankedPost))

/** Members ranked by followers. */
export const rankUserList = ({ type, page, row }: PageQuery & { type: 'all' | 'week' }) =>
  http.post('/commonapi/rank/UserRankList', { type, page, row }).then(rowsOf(rankedMember))

export const rankScoreList = () => http.get('/commonapi/rank/ScoreRankList').then(rowsOf(rankedMember))

export const userSignRankList = ({ type }: { type: 'today' | 'continuous' | 'accumulate' }) =>
  http.post('/commonapi/rank/SignRankList', { type }).then(rowsOf(rankedMember))

export const rankSearchList = ({ page, row }: PageQuery) =>
  http.post('/commonapi/rank/SearchRankList', { page, row }).then(rowsOf(record({ id: text, keyword: text })))
