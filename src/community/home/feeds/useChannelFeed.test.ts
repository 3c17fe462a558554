/*
 * Runs `useChannelFeed` against a mocked back-end and reads the ids of the rows it ends up with.
 * `serve` sets what the back-end answers, a reload or refresh takes the feed through its real
 * paging, and events on the bus stand for changes made elsewhere. The cases cover recommendations,
 * pinned posts, failures and pages without a fitting card.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { webStorage } from '@/kit/storage'
import { getChannelDataList, getIndexTop } from '@/community/api/home'
import { readPost } from '@/community/api/records/post'
import { useChannelFeed } from './useChannelFeed'

vi.mock('@/community/api/home')
vi.mock('../adverts/banners')

const channel = { id: '2', sign: '', title: '', recommend_open: true, recommend_first_open: false }
/** Posts from 100 on have a picture without a size. */
const post = (id: number) =>
  readPost({ id, type: 1, image: [{ image: 'a', width: id < 100 ? 4 : 0, height: 3 }] })
const ids = ({ list }: ReturnType<typeof useChannelFeed>) => list.rows.map(({ id }) => Number(id))

/**
 * A request for recommendations names no page, so `page` becomes 0: `pages[-1]` is undefined and
 * the list of posts empty, while `rand_thread_list` is still filled.
 */
function serve(pages: number[][], recommended: number[], isWaterfall = false): void {
  vi.mocked(getChannelDataList).mockImplementation(async ({ page = 0 }) => ({
    thread_list: pages[page - 1]?.map(post) ?? [],
    rand_thread_list: recommended.map(post),
    has_more: page < pages.length,
    information_flow_show: isWaterfall ? 2 : 1,
    video_show_pattern: 1,
    video_animated_cover: false,
  }))
}

beforeEach(() => {
  setActivePinia(createPinia())
  // One case below switches recommendations off in the storage, which would otherwise carry over
  // to the next.
  webStorage.remove('userRecommendOpen')
})

// The first reload has no rows yet and loads a page, so only the refresh asks for recommendations.
// In the waterfall, 2 is already among the top rows and 100 has no known size, which leaves 7
// above 1 and 2.
it.each([
  { name: 'replace a plain list', recommended: [2, 7], rows: [7] },
  { name: 'keep the rows if none is new', recommended: [2], rows: [1, 2] },
  { name: 'go on top of a waterfall', recommended: [2, 7, 100], isWaterfall: true, rows: [7, 1, 2] },
  { name: 'can be switched off', recommended: [7], isOff: true, rows: [1, 2] },
])('recommendations $name', async ({ recommended, isWaterfall, isOff, rows }) => {
  serve([[1, 2]], recommended, isWaterfall)
  if (isOff) webStorage.set('userRecommendOpen', false)
  const feed = useChannelFeed(channel)
  await feed.list.reload()
  await feed.list.refresh()
  expect(ids(feed)).toEqual(rows)
})

it('keeps the pinned posts in front, once each, those no longer pinned in the list, and loads both anew at a refresh', async () => {
  serve([[1, 9, 2]], [7])
  vi.mocked(getIndexTop).mockResolvedValue([post(8)])
  const home = { hot_search: [], nav: [], channel_list: [], announce: [], index_top: [post(9)] }
  const feed = useChannelFeed(channel, { home })
  await feed.list.reload()
  expect(ids(feed)).toEqual([9, 1, 2])
  bus.emit('refreshlist')
  // The event fetches only the pinned posts: 8 goes in front and 9, no longer pinned, keeps its
  // place among the rows.
  await vi.waitFor(() => expect(ids(feed)).toEqual([8, 9, 1, 2]))
  await feed.list.refresh()
  // The refresh puts the pinned 8 first, and the recommended 7 replaces the plain rows 9, 1 and 2.
  expect(ids(feed)).toEqual([8, 7])
})

it('loads anew when a post was pushed to its channel', async () => {
  serve([[1]], [])
  const feed = useChannelFeed(channel)
  await feed.list.reload()
  serve([[7, 1]], [])
  bus.emit('channelChanged', '2')
  await vi.waitFor(() => expect(ids(feed)).toEqual([7, 1]))
})

it('loads a page, not recommendations, at a refresh after a failure', async () => {
  serve([[1], [2]], [7], true)
  // Only the first request fails. The list stays empty, so the refresh must load a page, which
  // alone tells the layout and whether more follow.
  vi.mocked(getChannelDataList).mockRejectedValueOnce({ code: 0, message: 'offline' })
  const feed = useChannelFeed(channel)
  await feed.list.reload()
  await feed.list.refresh()
  expect([ids(feed), feed.list.status, feed.isWaterfall.value]).toEqual([[1], 'more', true])
})

it('goes past a page that has nothing for a waterfall', async () => {
  serve([[100, 101], [102, 3], [4]], [], true)
  const feed = useChannelFeed(channel)
  await feed.list.reload()
  await feed.list.loadMore()
  expect(ids(feed)).toEqual([3, 4])
  // The page is the one that really brought the post: 3 came with page 2, although it was in the
  // first load.
  expect(feed.list.rows.map((row) => feed.videoFeed(row).immersiverPage)).toEqual([2, 3])
})
