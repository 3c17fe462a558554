import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { isBlocked } from '@/kit/feedback'
import { drawElement } from '@/kit/media/drawElement'
import { texts } from '@/kit/text'
import SharePoster from './SharePoster.vue'

vi.mock('@/kit/media/drawElement')

it('gives the screen back though a picture never comes', async () => {
  vi.useFakeTimers()
  vi.mocked(drawElement).mockReturnValue(new Promise(() => {}))
  const poster = mount(SharePoster, { global: { plugins: [texts] }, slots: { default: '<p>云顶山</p>' } })
  poster.vm.toggleShow(true)
  await vi.advanceTimersByTimeAsync(1000)
  expect(isBlocked()).toBe(true)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(isBlocked()).toBe(false)
  vi.useRealTimers()
})
