/*
 * Checks the order in which `preloadHome` asks for posts. Nothing is awaited before the first look
 * at the calls, so a request that waited for `indexInfo` would fail the test.
 */
import { expect, it, vi } from 'vitest'
import { getChannelDataList, indexInfo } from '@/community/api/home'
import { preloadHome } from './preload'

vi.mock('@/community/api/home')
vi.mock('./adverts/banners')

const asked = () => vi.mocked(getChannelDataList).mock.calls.map(([{ channel_id }]) => channel_id)

it('asks for the posts at once, at first of the home tab and later of the one that came first', async () => {
  const first = { id: '12', sign: 'motuo', title: '摩旅', recommend_open: false, recommend_first_open: false }
  vi.mocked(indexInfo).mockResolvedValue({
    hot_search: [],
    nav: [],
    channel_list: [first],
    index_top: [],
    announce: [],
  })
  void preloadHome()
  expect(asked()).toEqual(['2'])
  await vi.waitFor(() => expect(asked()).toEqual(['2', '12']))

  // Clears only the recorded calls. The second preload asks for 12 straight away, so the first one
  // must have left behind which channel came first.
  vi.mocked(getChannelDataList).mockClear()
  void preloadHome()
  expect(asked()).toEqual(['12'])
})
