/*
 * Checks which videos the feed offers, and in what order, by swiping to its end over a small
 * made-up channel. The API modules are mocked, while the feed and the video store run for real.
 * Each expectation is the joined list of ids, so an order mistake or a duplicate shows up at once.
 */
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { getChannelDataList } from '@/community/api/home'
import { getThreadInfo } from '@/community/api/posts'
import { readPost, readPostDetail } from '@/community/api/records/post'
import { useVideos } from '@/community/store'
import { useVideoFeed } from './useVideoFeed'

vi.mock('@/community/api/home')
vi.mock('@/community/api/posts')

/** Odd ids are videos. */
const post = (id: number) => readPost({ id, type: id % 2 ? 6 : 1 })
/**
 * The second page holds no videos, so the feed has to load past it to reach 7.
 */
const PAGES = [[1, 2, 3], [4, 6], [7, 8, 9], [11]]

beforeEach(() => {
  // A new Pinia for each test keeps recommended videos set by one from reaching the next.
  setActivePinia(createPinia())
  vi.mocked(getThreadInfo).mockImplementation(async (id) => readPostDetail(post(Number(id))))
  vi.mocked(getChannelDataList).mockImplementation(async ({ page = 1 }) => ({
    thread_list: PAGES[page - 1]?.map(post) ?? [],
    rand_thread_list: [],
    has_more: page < PAGES.length,
    information_flow_show: 1,
    video_show_pattern: 2,
    video_animated_cover: false,
  }))
})

async function swipeThrough(query: Record<string, string>): Promise<string> {
  const { opening, videos, index } = useVideoFeed(query)
  await opening.reload()
  // Loading appends videos, so pending promises are flushed before each comparison. The loop stops
  // when nothing follows the current video, or at once for an empty feed.
  for (await flushPromises(); index.value < videos.value.length - 1; await flushPromises()) index.value++
  return videos.value.map(({ id }) => id).join()
}

// In the third case page 0 is raised to 1. Video 7 isn't on that page, so the page is taken from
// its start, and 7 is dropped when page 3 brings it again.
it.each<[string, Record<string, string>, string]>([
  ['past a page without videos', { id: '3', channelId: '2', immersiverPage: '1' }, '3,7,9,11'],
  ['from a later page', { id: '9', channelId: '2', immersiverPage: '3' }, '9,11'],
  ['without a page, each video once', { id: '7', channelId: '2', immersiverPage: '0' }, '7,1,3,9,11'],
  ['without a channel', { id: '7', channelId: '0' }, '7'],
  ['with a pinned video that the store lacks', { id: '7', isIndexTop: '1' }, '7'],
  ['with nothing for a post that is no video', { id: '2', channelId: '2' }, ''],
])('goes on %s', async (_, query, ids) => {
  expect(await swipeThrough(query)).toBe(ids)
})

it('plays the recommended videos before those of the channel', async () => {
  // The list is cut at the opening video, which leaves out 21. The 9 that the channel brings again
  // is shown once.
  useVideos().setRecommendDataList([21, 23, 9].map(post))
  expect(await swipeThrough({ id: '23', channelId: '2' })).toBe('23,9,1,3,7,11')
})

it('plays the named video when the channel fails', async () => {
  vi.mocked(getChannelDataList).mockRejectedValue({ code: 0, message: 'offline' })
  expect(await swipeThrough({ id: '3', channelId: '2' })).toBe('3')
})
