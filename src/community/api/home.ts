import { asList, asRecord, asRecords, asText, type DataRecord } from '@/kit/data'
import { flag, given, number, record, records, text } from '@/kit/fields'
import type { LoadOptions } from '@/kit/state'
import { dataOf, http, needsLogin, requestCache, rowsOf, storedMember } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery } from './arguments'
import { getUserInfo } from './members'
import { readDirectoryEntry } from './records/forum'
import { id, titleText } from './records/kinds'
import { nameFields } from './records/member'
import { readPost } from './records/post'

// The home page: its tabs, and what each of them shows.

const navEntry = record({
  id: text,
  name: siteWord,
  icon: text,
  type: text,
  sort: number,
  link_url: record({ url: text, target: text }),
})
export type NavEntry = ReturnType<typeof navEntry>

const channel = record({
  /** 1 follow, 2 home, 3 boards, 4 hot topics, 6 the city; others are ordinary channels. */
  id: text,
  /** "weixinzhibo": live rooms. */
  sign: text,
  title: siteWord,
  recommend_open: flag,
  recommend_first_open: flag,
})
export type ChannelEntry = ReturnType<typeof channel>

const readPageIndex = (data: DataRecord) => ({
  hot_search: asList(data.hot_search).map(titleText),
  nav: asRecords(data.nav).map(navEntry),
  channel_list: asRecords(data.channel_list).map(channel),
  index_top: asRecords(data.index_top).map(readPost),
  announce: records({ title: text, tid: id })(data.announce),
})
export type PageIndexInfo = ReturnType<typeof readPageIndex>

const PAGE_INDEX = '/agapi/common/pageIndex'

export const forgetIndexInfo = (): void => requestCache.removeRequestCache(PAGE_INDEX)

export const indexInfo = (options?: LoadOptions) =>
  http.request({ url: PAGE_INDEX, cache: { cacheTime: 3600 }, ...options }).then(dataOf(readPageIndex))

/** The posts that are pinned on the home tab. */
export const getIndexTop = () =>
  http.get('/agapi/com/indexTop').then(dataOf(({ index_top }) => asRecords(index_top).map(readPost)))

/** The entries of a page's grid: 3 is the mall. */
export const getIndexNavBar = (position: number, options?: LoadOptions) =>
  http
    .request({
      url: `/agapi/common/nav`,
      data: { position },
      cache: { cacheTime: 3600, uni: position },
      ...options,
    })
    .then(rowsOf(navEntry))

export interface ChannelQuery {
  channel_id: Id
  /** Without a page, the current recommendations are requested. */
  page?: number
  city?: string
}

const listKey = ({ channel_id, city }: ChannelQuery): string =>
  `channelData${channel_id}${city ? `:${city}` : ''}`

export const forgetChannelData = (query: ChannelQuery): void => requestCache.removeListCache(listKey(query))

/** A channel's posts and layout. The first page is cached for ten minutes. */
export const getChannelDataList = ({ channel_id, page, city }: ChannelQuery, options?: LoadOptions) =>
  http
    .request({
      url: '/agapi/Channel/getChannelDataList',
      method: 'POST',
      data: { channel_id, page, is_refresh: page ? 0 : 1, city },
      list: page === 1 ? listKey({ channel_id, city }) : undefined,
      ...options,
    })
    .then(
      dataOf((data) => ({
        thread_list: asRecords(data.thread_list).map(readPost),
        rand_thread_list: asRecords(data.rand_thread_list).map(readPost),
        has_more: flag(data.has_more),
        /** 2 shows the feed in two columns. */
        information_flow_show: number(data.information_flow_show),
        video_show_pattern: number(data.video_show_pattern),
        video_animated_cover: flag(data.video_animated_cover),
      })),
    )

const followedUser = record({
  ...nameFields,
  avatar_256: text,
  /** The member has posted since the viewer last looked. */
  exist_new_thread: given,
})

export type FollowedUser = ReturnType<typeof followedUser>

/** A member whose session has ended gets a guest's lists, which are empty. Rejects if that is why. */
async function requireSession(): Promise<void> {
  if (!storedMember()) return
  await getUserInfo().catch((reason: unknown) => {
    if (needsLogin(reason)) throw reason
  })
}

/** The members whom the viewer follows, and their posts. */
export async function getFollowFeed({ page, row }: PageQuery) {
  const feed = await http.post('/agapi/com/indexThread', { type: 'follow', page, row }).then(
    dataOf(({ user }) => ({
      users: asRecords(asRecord(user).user).map(followedUser),
      posts: asRecords(asRecord(user).post).map(readPost),
    })),
  )
  if (!feed.users.length) await requireSession()
  return feed
}

/** The viewer's boards, others to join, and posts of all of them. */
export async function getForumFeed({ page, row }: PageQuery) {
  const feed = await http.post('/agapi/com/indexThread', { type: 'forum', page, row }).then(
    dataOf((data) => {
      const { forum_follow, forum_list, thread_list } = asRecord(data.forum)
      return {
        followed: asRecords(asRecord(forum_follow).list).map(readDirectoryEntry),
        recommended: asRecords(forum_list).map(readDirectoryEntry),
        posts: asRecords(thread_list).map(readPost),
      }
    }),
  )
  if (!feed.followed.length) await requireSession()
  return feed
}

/** @public */
export const getNewsList = ({ page, row }: PageQuery) =>
  http.post('/agapi/com/newsList', { page, row }).then(rowsOf(readPost))

/** @public */
export const getNewsDetail = ({ id }: { id: Id }) =>
  http
    .post('/agapi/com/newsDetail', { id })
    .then(dataOf((news) => ({ ...readPost(news), content: asText(news.content) })))

/** @public */
export const getAnnounceList = ({ page, row }: PageQuery) =>
  http
    .post('/agapi/com/announce', { page, row })
    .then(rowsOf(record({ id: text, title: text, tid: id, create_time: text })))
