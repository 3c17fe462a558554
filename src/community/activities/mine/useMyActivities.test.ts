/*
 * Plays two visits to the member's activities, with a sign-up during the first one's request, to
 * check that the outdated response isn't reused.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { myEvent } from '@/community/api/events'
import { readEvent } from '@/community/api/records/event'
import { isResolve } from '@/community/core/launched'
import { useMyActivities } from './useMyActivities'

vi.mock('@/community/api/events')
vi.mock('@/community/ui/login/memberPage')
vi.mock('@/community/ui/page/reloadAfter')

it('keeps no list for the next visit that was on its way before a sign-up', async () => {
  setActivePinia(createPinia())
  isResolve()
  let answer = (): void => {}
  // The first request stays open until `answer` is called and then brings no rows. Later requests
  // bring one.
  vi.mocked(myEvent)
    .mockReturnValueOnce(new Promise((resolve) => (answer = () => resolve([]))))
    .mockResolvedValue([readEvent({ id: 32 })])
  const loaded = useMyActivities().lists.enroll.reload()
  await vi.waitFor(() => expect(myEvent).toHaveBeenCalled())
  bus.emit('activityChanged', '32', { is_enroll: true })
  answer()
  await loaded

  // The second visit must ask again: a kept first response would leave it with 0 rows.
  const { lists } = useMyActivities()
  await lists.enroll.reload()
  expect(lists.enroll.rows).toHaveLength(1)
})
