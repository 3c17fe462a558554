import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { alert } from '@/kit/feedback'
import { back, onShow } from '@/kit/pages'
import { onDvrHeartbeat } from '../camera/heartbeat'
import { usePlaybackVisit } from './usePlaybackVisit'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('../camera/heartbeat')
vi.mock('../camera/playbackMode')

test('a rider who comes back from the Wi-Fi settings without a connection finds one notice, not two', async () => {
  setActivePinia(createPinia())
  vi.mocked(back).mockResolvedValue(1)
  let close = () => {}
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
  loseWifi()
  show()
  loseWifi()
  expect(alert).toHaveBeenCalledOnce()

  close()
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce())
})
