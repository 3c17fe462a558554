/*
 * Checks that dropping full screen during the wait for the turn cancels the steps that are still
 * to come.
 */
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { givePlugin, useNewPhone } from '../testPlugin'
import { useFullscreen } from './useFullscreen'

vi.mock('@/kit/pages')

useNewPhone()

test('a player that fails while the screen still turns leaves nobody in full screen', async () => {
  vi.useFakeTimers()
  const setHistoryPreviewFullscreen = vi.fn()
  givePlugin({ setHistoryPreviewFullscreen })
  const { isFullscreen, setFullscreen, dropFullscreen } = useFullscreen(async () => undefined, ref(true))
  // Runs synchronously up to the first wait, so `isFullscreen` is already true when the drop
  // follows.
  setFullscreen(true)
  dropFullscreen()
  await vi.runAllTimersAsync()
  expect(isFullscreen.value).toBe(false)
  expect(setHistoryPreviewFullscreen).toHaveBeenLastCalledWith({ fullscreen: false })
})
