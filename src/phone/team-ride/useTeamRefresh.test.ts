/*
 * Drives single refreshes by hand: the mocked `usePolling` only stores its callback in
 * `page.poll`, so no round starts until the test calls it. The store is the real one, with its API
 * mocked below it.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { UserUtil } from '@/phone/core/http'
import * as api from './api'
import { readMember, readTeam } from './model'
import { useTeamRideStore } from './store'
import { useTeamRefresh } from './useTeamRefresh'

const page = vi.hoisted(() => ({ poll: async () => {} }))
vi.mock('./api')
vi.mock('@/phone/core/routes', () => ({}))
vi.mock('@/kit/pages', async (load) => ({
  ...(await load<object>()),
  usePage: () => ({ isVisible: true }),
  usePolling: (_: number, run: () => Promise<void>) => (page.poll = run),
}))

it('goes on to the next refresh, and says so, soon after one gets no answer', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  vi.spyOn(UserUtil, 'get').mockReturnValue(undefined)
  vi.mocked(api.getRidingTeamInfo).mockResolvedValue(readTeam({ uuid: 't1' }))
  // The first request for members stays open for good, so only the limit of 6000 ms in
  // `useTeamRefresh` ends that round; the 7000 ms below go past it. The second round gets its
  // answer and must clear the flag.
  vi.mocked(api.getTeamMemberDetail)
    .mockReturnValueOnce(new Promise(() => {}))
    .mockResolvedValue([readMember({ memberId: 'a' })])
  const { isUnreachable } = useTeamRefresh({ hasQuit: () => false })

  const unanswered = page.poll()
  await vi.advanceTimersByTimeAsync(7000)
  expect(isUnreachable.value).toBe(true)
  await unanswered

  await page.poll()
  expect([isUnreachable.value, useTeamRideStore().teamNumbers.length]).toEqual([false, 1])
  vi.useRealTimers()
})
