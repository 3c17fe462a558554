/*
 * Mounts the poster with a picture whose `decode` never settles and moves fake time on: the screen
 * is blocked after a second and free again within the next minute.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { isBlocked } from '@/kit/feedback'
import { texts } from '@/kit/text'
import SharePoster from './SharePoster.vue'

it('gives the screen back though a picture never comes', async () => {
  vi.useFakeTimers()
  // Fonts are ready at once, so the picture alone stays pending.
  Object.assign(document, { fonts: { ready: Promise.resolve() } })
  vi.spyOn(HTMLImageElement.prototype, 'decode').mockReturnValue(new Promise(() => {}))
  const slots = { default: '<img src="https://photos.example/cover.jpg">' }
  const poster = mount(SharePoster, { global: { plugins: [texts] }, slots })
  poster.vm.toggleShow(true)
  await vi.advanceTimersByTimeAsync(1000)
  expect(isBlocked()).toBe(true)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(isBlocked()).toBe(false)
  vi.useRealTimers()
})
