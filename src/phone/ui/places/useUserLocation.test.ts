/*
 * Tests the rhythm of position sampling and the wait for a first position, on fake timers. The
 * page hooks are mocked to hand their callbacks to `hooks`, so a test shows and hides the page by
 * calling them. The mocked sensors enter their name in `running` while they are watched, which
 * makes a watch that was not ended visible.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { delay } from '@/kit/delay'
import { getPosition, type Position, watchCompass, watchPosition } from '@/kit/devices'
import { UserUtil } from '@/phone/core/http'
import { useUserLocation } from './useUserLocation'

/**
 * `vi.mock` factories are moved above the other code, so what they use has to be hoisted with
 * them.
 */
const hooks = vi.hoisted(() => ({ show: () => {}, hide: () => {} }))
vi.mock('@/phone/core/routes', () => ({}))
vi.mock('@/kit/pages', () => ({
  onShow: (run: () => void) => (hooks.show = run),
  onHide: (run: () => void) => (hooks.hide = run),
  onUnload: () => {},
  onPullDownRefresh: () => {},
  setTab: () => {},
}))
vi.mock('@/kit/devices', async (load) => ({
  ...(await load<object>()),
  getPosition: vi.fn(),
  watchPosition: vi.fn(),
  watchCompass: vi.fn(),
}))

const running = new Set<string>()
/**
 * Gives a start function whose result ends the watch, the same shape as the real watchers.
 */
const watch = (sensor: string) => () => {
  running.add(sensor)
  return () => void running.delete(sensor)
}

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  running.clear()
  vi.spyOn(UserUtil, 'isLogin').mockReturnValue(true)
  // By default the first position never arrives, so the rhythm is tested without one.
  vi.mocked(getPosition)
    .mockReset()
    .mockReturnValue(new Promise(() => {}))
  vi.mocked(watchPosition).mockImplementation(watch('position'))
  vi.mocked(watchCompass).mockImplementation(watch('compass'))
})

it('listens 1.5 s out of every 3.5 s, in one rhythm however often the page hides and shows', () => {
  mount({ setup: () => (useUserLocation({ isWatchPosition: true }), () => null) })
  hooks.show()
  vi.advanceTimersByTime(1000)
  hooks.hide()
  expect([...running]).toEqual([])
  hooks.show()
  // A timer left from the first show would end the position watch 500 ms after the second one. At
  // 1400 ms it must still run; 200 ms later the sample of 1500 ms is over, and only the compass
  // goes on.
  vi.advanceTimersByTime(1400)
  expect([...running]).toEqual(['position', 'compass'])
  vi.advanceTimersByTime(200)
  expect([...running]).toEqual(['compass'])

  vi.mocked(watchPosition).mockClear()
  // The clock stands 1600 ms into the rhythm. Further samples start at 3500 and 7000 ms, both
  // before 8600, hence two calls.
  vi.advanceTimersByTime(7000)
  expect(watchPosition).toHaveBeenCalledTimes(2)
  hooks.hide()
  vi.advanceTimersByTime(7000)
  expect(watchPosition).toHaveBeenCalledTimes(2)
  expect([...running]).toEqual([])
})

it('waits for a first position that takes longer than a sample', async () => {
  const position: Position = { longitude: 120.2, latitude: 30.2, accuracy: 12, altitude: 9, speed: 0 }
  // Six seconds outlast the first sample and the restart at 3.5 s, which must not ask a second
  // time.
  vi.mocked(getPosition).mockImplementation(() => delay(6000).then(() => position))
  let rider!: ReturnType<typeof useUserLocation>
  mount({ setup: () => ((rider = useUserLocation({ isWatchPosition: true })), () => null) })
  hooks.show()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(rider.userLocationLnglatStr.value).toBe('120.2,30.2')
  expect(getPosition).toHaveBeenCalledOnce()
})
