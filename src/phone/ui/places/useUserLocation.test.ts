import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { watchCompass, watchPosition } from '@/kit/devices'
import { useUserLocation } from './useUserLocation'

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
  watchPosition: vi.fn(),
  watchCompass: vi.fn(),
}))

const running = new Set<string>()
const watch = (sensor: string) => () => {
  running.add(sensor)
  return () => void running.delete(sensor)
}

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  running.clear()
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
  vi.advanceTimersByTime(1400)
  expect([...running]).toEqual(['position', 'compass'])
  vi.advanceTimersByTime(200)
  expect([...running]).toEqual(['compass'])

  vi.mocked(watchPosition).mockClear()
  vi.advanceTimersByTime(7000)
  expect(watchPosition).toHaveBeenCalledTimes(2)
  hooks.hide()
  vi.advanceTimersByTime(7000)
  expect(watchPosition).toHaveBeenCalledTimes(2)
  expect([...running]).toEqual([])
})
