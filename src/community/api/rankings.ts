import { asList, asRecords, type DataRecord } from '@/kit/data'
import { number, record, text } from '@/kit/fields'
import type { LoadOptions } from '@/kit/state'
import { dataOf, http, rowsOf } from '@/community/core/http'
import type { Id, PageQuery } from './arguments'
import { count } from './records/kinds'
import { authorFields } from './records/member'
import { readPost } from './records/post'
import { readTopic } from './records/topic'

const ranking = ({ rank_list, ...data }: DataRecord) => ({
  ...record({
    /** 1 posts, 2 videos, 3 short posts, 4 news, 5 topics, 6 popularity, 7 searches, 8 points, 9 to 11 signing in. */
    id: number,
    sort: number,
    title_one: text,
    title_two: text,
  })(data),
  /** Its first rows, in the form of that ranking. */
  rank_list: asRecords(rank_list),
  /** The rows of the hot searches are plain texts. */
  keywords: asList(rank_list).filter((row) => typeof row === 'string'),
})
export type RankListEntry = ReturnType<typeof ranking>

export const rankIndexList = (options?: LoadOptions) =>
  http
    .request({ url: 'commonapi/rank/RankList', cache: { cacheTime: 600 }, ...options })
    .then(rowsOf(ranking))

export const rankTopicList = ({ page = 1, row }: { page?: number; row: number }) =>
  http.get('commonapi/rank/TopicRankList', { page, row }).then(rowsOf(readTopic))

export interface PostRankQuery {
  /** 1 posts, 2 videos, 3 short posts, 4 news. */
  type: Id
  /** 1 a day, 2 a week, 3 thirty days, 4 all time. Only the text "4" is cached. */
  time_type: Id
  page?: number
  row: number
}

/** The most discussed posts. The all-time ranking is cached for ten minutes, page by page. */
export const rankForumList = ({ type, time_type, page = 1, row }: PostRankQuery, options?: LoadOptions) =>
  http
    .request({
      url: 'commonapi/rank/ThreadRankList',
      method: 'POST',
      data: { type, time_type, page, row },
      cache: time_type === '4' ? { cacheTime: 600, uni: `${type}/${page}/${row}` } : undefined,
      ...options,
    })
    .then(rowsOf(({ user_nickname, ...post }) => ({ ...readPost(post), user_nickname: text(user_nickname) })))

const rankedUser = record({
  uid: text,
  avatar: text,
  avatar_128: text,
  avatar_icon: text,
  nickname: text,
  score: count,
  score_name: text,
  fans: count,
  new_fans: count,
  last_fans: count,
  /** Days: signed in today, in a row, and in all. */
  today: text,
  continuous: number,
  accumulate: number,
  user: record(authorFields),
})
export type RankedUser = ReturnType<typeof rankedUser>

/** Members ranked by followers, with the viewer's own rank. */
export const rankUserList = ({ type, page, row }: PageQuery & { type: 'all' | 'week' }) =>
  http
    .post('/commonapi/rank/UserRankList', { type, page, row })
    .then(dataOf(({ list, rank }) => ({ list: asRecords(list).map(rankedUser), rank: rankedUser(rank) })))

export const rankScoreList = () => http.get('/commonapi/rank/ScoreRankList').then(rowsOf(rankedUser))

export const userSignRankList = ({ type }: { type: 'today' | 'continuous' | 'accumulate' }) =>
  http.post('/commonapi/rank/SignRankList', { type }).then(rowsOf(rankedUser))

export const rankSearchList = ({ page, row }: PageQuery) =>
  http.post('/commonapi/rank/SearchRankList', { page, row }).then(rowsOf(record({ keyword: text })))
