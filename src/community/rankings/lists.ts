import { bus, type BusEvents } from '@/kit/bus'
import { type PagedList, usePagedList } from '@/kit/lists'
import { type LoadOptions, useLatest } from '@/kit/state'
import {
  type MemberRankEntry,
  rankForumList,
  rankIndexList,
  type RankListEntry,
  rankScoreList,
  rankSearchList,
  rankTopicList,
  rankUserList,
  type ThreadRankEntry,
  userSignRankList,
} from '@/community/api/rankings'
import type { TopicListEntry } from '@/community/api/records/topic'
import { type PageQuery, useRows } from '@/community/core/pagedList'
import { memberRef } from '@/community/store'

export const ALL_TIME = 4

const PAGE_SIZES = { firstSize: 18, size: 10 }
const SEARCHES_PER_PAGE = 20
const ROWS_SHOWN_AT_ONCE = 50

/** Rankings move slowly, so their first pages are cached until a pull-down, or until the member changes something. */
function firstPageCache<Row>(...changes: (keyof BusEvents)[]) {
  const cache = memberRef(() => new Map<string, Row[]>())
  for (const name of changes) bus.on(name, () => (cache.value = new Map()))
  return async (
    load: () => Promise<Row[]>,
    { page = 1, fresh }: Partial<PageQuery> & LoadOptions,
    key = '',
  ) => {
    if (page > 1) return load()
    // Taken before the request, so that a late response reaches neither the next member's cache nor that after a change.
    const pages = cache.value
    const rows = (!fresh && pages.get(key)) || (await load())
    pages.set(key, rows)
    return rows
  }
}

const cached = {
  index: firstPageCache<RankListEntry>('postRemoved', 'postChanged', 'topicFollowChanged', 'followChanged'),
  posts: firstPageCache<ThreadRankEntry>('postRemoved', 'postChanged'),
  topics: firstPageCache<TopicListEntry>('topicFollowChanged'),
  searches: firstPageCache<{ id: string; keyword: string }>(),
  fans: firstPageCache<MemberRankEntry>('followChanged'),
  points: firstPageCache<MemberRankEntry>(),
}

/** All rankings, each with its first rows. */
export const loadRankings = () => cached.index(rankIndexList, {})

/** Only the all-time ranking is cached. */
export const usePostRanking = (type: number, period: () => number) =>
  useRows((query, options) => {
    const load = () => rankForumList({ ...query, type, time_type: period() })
    return period() === ALL_TIME ? cached.posts(load, { ...query, ...options }, String(type)) : load()
  }, PAGE_SIZES)

/** A later page may lack topics that are hidden, so only an empty one is the last. */
export const useTopicRanking = () =>
  useRows(async (query, options) => {
    const rows = await cached.topics(() => rankTopicList(query), { ...query, ...options })
    return { rows, has_more: query.page > 1 || rows.length >= query.row }
  }, PAGE_SIZES)

export const useSearchRanking = () =>
  useRows((query, options) => cached.searches(() => rankSearchList(query), { ...query, ...options }), {
    size: SEARCHES_PER_PAGE,
  })

export const useFanRanking = (type: 'all' | 'week') =>
  useRows(
    (query, options) => cached.fans(() => rankUserList({ ...query, type }), { ...query, ...options }, type),
    PAGE_SIZES,
  )

/** A ranking that comes whole. It may have thousands of rows, which would freeze the page if all showed at once. */
function useWholeList<Row>(load: (options: LoadOptions) => Promise<Row[]>): PagedList<Row> {
  const latest = useLatest()
  let all: Row[] = []
  return usePagedList(
    async (page, size, options) => {
      if (page === 1) {
        const isLatest = latest.start()
        const loaded = await load(options)
        if (isLatest()) all = loaded
      }
      return { rows: all.slice((page - 1) * size, page * size), total: all.length }
    },
    { size: ROWS_SHOWN_AT_ONCE },
  )
}

export const usePointsRanking = () => useWholeList((options) => cached.points(rankScoreList, options))

export const useSignInRanking = (type: 'today' | 'continuous' | 'accumulate') =>
  useWholeList(() => userSignRankList({ type }))
