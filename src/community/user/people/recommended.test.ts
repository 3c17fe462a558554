/*
 * Checks that loadRecommended asks the mocked API once for page 1, applies a follow event to the
 * kept rows, and starts afresh after the member state is reset.
 */
import { expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { getRecommendedUserList } from '@/community/api/members'
import { readFollowUser } from '@/community/api/records/member'
import { resetMemberState } from '@/community/store/memberState'
import { loadRecommended } from './recommended'

vi.mock('@/community/api/members')

it('keeps the first page in step with follows, for one session', async () => {
  // Each call builds a new row, so a follow can't survive the reset through a shared object.
  vi.mocked(getRecommendedUserList).mockImplementation(async () => [readFollowUser({ uid: 7 })])
  const load = () => loadRecommended('1', { page: 1, row: 10 })
  await load()

  bus.emit('followChanged', '7', true)
  expect(await load()).toMatchObject([{ is_follow: true }])
  expect(getRecommendedUserList).toHaveBeenCalledOnce()

  resetMemberState()
  expect(await load()).toMatchObject([{ is_follow: false }])
})
