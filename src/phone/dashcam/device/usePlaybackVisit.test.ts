/*
 * Checks that a lost connection is handled once, however often the page shows or the heartbeat
 * fails while the notice is open. The page hooks and the heartbeat are mocks, so the test itself
 * calls the handlers registered with them.
 */
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { alert } from '@/kit/feedback'
import { back, onShow } from '@/kit/pages'
import { onDvrHeartbeat } from '../camera/heartbeat'
import { enterPlaybackList } from '../camera/playbackMode'
import { usePlaybackVisit } from './usePlaybackVisit'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('../camera/heartbeat')
vi.mock('../camera/playbackMode')

test("a rider back from the Wi-Fi settings finds one notice, not two, and the camera isn't stopped under it", async () => {
  setActivePinia(createPinia())
  vi.mocked(back).mockResolvedValue(1)
  let close = () => {}
  // The notice stays open until the test calls `close`, which keeps the disconnect action busy
  // through the second show and the second loss.
  vi.mocked(alert).mockImplementation(() => new Promise((answer) => (close = answer)))
  effectScope().run(() =>
    usePlaybackVisit(
      async () => {},
      () => ({}),
    ),
  )
  const show = () => vi.mocked(onShow).mock.calls.forEach(([run]) => run())
  const loseWifi = () => vi.mocked(onDvrHeartbeat).mock.calls.forEach(([, run]) => run({} as never))

  show()
  await flushPromises()
  loseWifi()
  show()
  loseWifi()
  expect(alert).toHaveBeenCalledOnce()
  expect(enterPlaybackList).toHaveBeenCalledOnce()

  close()
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce())
})
