/*
 * Tests the ranking lists against a mocked API whose queued responses can be told apart. The rows
 * then show whether the cache was used: the earlier value means cached, the next queued one means
 * a new request. Two tests change the state while a request is under way, and the last two follow
 * a list part by part to its end.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import {
  type MemberRankEntry,
  rankSearchList,
  rankTopicList,
  rankUserList,
  userSignRankList,
} from '@/community/api/rankings'
import type { TopicListEntry } from '@/community/api/records/topic'
import { resetMemberState } from '@/community/store/memberState'
import { useFanRanking, useSearchRanking, useSignInRanking, useTopicRanking } from './lists'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/rankings')

const request = vi.mocked(rankSearchList)
const words = (keyword: string) => [{ id: '1', keyword }]

/**
 * Builds a new list each time, as reopening the page would, so only the cache can carry rows from
 * one visit to the next.
 */
async function visit() {
  const list = useSearchRanking()
  await list.reload()
  return list
}

// The caches belong to the member's state, so without this reset a test could start with rows from
// the one before.
beforeEach(() => {
  resetMemberState()
  request.mockReset()
})

it('caches the first page until a pull-down, but never a refusal', async () => {
  request.mockRejectedValueOnce({ code: 400, message: '系统繁忙' })
  expect((await visit()).failure).toBe('系统繁忙')

  request.mockResolvedValueOnce(words('头盔')).mockResolvedValueOnce(words('露营'))
  await visit()
  const list = await visit()
  expect(list.rows).toEqual(words('头盔'))

  // Uses up the second response and must store it, since no third one is queued for the visit that
  // follows.
  await list.refresh()
  expect((await visit()).rows).toEqual(words('露营'))
})

it("doesn't cache a response that was asked for by the member before", async () => {
  request.mockResolvedValueOnce(words('头盔')).mockResolvedValueOnce(words('露营'))
  // Not awaited yet: the request has to be under way when the state is reset, so that its rows
  // land in the abandoned cache.
  const late = visit()
  resetMemberState()
  await late
  expect((await visit()).rows).toEqual(words('露营'))
})

it("doesn't cache followers that were counted before the member followed somebody", async () => {
  const counted = (fans: number) => [{ uid: '1', fans } as MemberRankEntry]
  vi.mocked(rankUserList).mockResolvedValueOnce(counted(18)).mockResolvedValueOnce(counted(19))
  const late = useFanRanking('all').reload()
  // The event replaces the cache between request and response, so the count of 18 goes to the old
  // one and the next list asks again.
  bus.emit('followChanged', '1', true)
  await late
  const list = useFanRanking('all')
  await list.reload()
  expect(list.rows).toEqual(counted(19))
})

it('shows a ranking that comes whole part by part, from one response', async () => {
  const all = Array.from({ length: 120 }, (_, place) => ({ uid: String(place) }) as MemberRankEntry)
  vi.mocked(userSignRankList).mockResolvedValueOnce(all)
  const list = useSignInRanking('accumulate')
  await list.reload()
  expect(list.rows.length).toBeLessThan(all.length)
  // With 50 rows shown at once, the list grows from 50 to 100 to 120.
  while (list.status === 'more') await list.loadMore()
  expect(list.rows).toEqual(all)
})

it('goes on with the topics after a page from which some are hidden', async () => {
  const topics = (...ids: number[]) => ids.map((id) => ({ id: String(id) }) as TopicListEntry)
  const first = topics(...Array.from({ length: 18 }, (_, place) => place + 1))
  vi.mocked(rankTopicList)
    .mockResolvedValueOnce(first)
    .mockResolvedValueOnce(topics(18, 19))
    .mockResolvedValueOnce(topics(21))
    .mockResolvedValue([])
  const list = useTopicRanking()
  await list.reload()
  // Page 2 repeats topic 18, which is dropped. Pages 2 and 3 are shorter than the usual 10 rows
  // without ending the list; the empty page 4 ends it.
  for (let page = 2; page <= 4; page++) await list.loadMore()
  expect(list.rows).toEqual([...first, ...topics(19, 21)])
  expect(list.status).toBe('end')
})
