/*
 * Checks how saving and sharing behave when asked for during the drawing, with the device
 * functions mocked so that only their calls are counted.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { saveToAlbum, share } from '@/kit/devices'
import { usePoster } from './usePoster'

vi.mock('@/kit/devices', () => ({
  saveToAlbum: vi.fn(async () => {}),
  share: { system: vi.fn(async () => {}) },
}))
vi.mock('@/kit/feedback')

beforeEach(() => void vi.clearAllMocks())

it.each([
  { name: 'saves and shares', picture: 'poster.png', saved: 1, shared: 1 },
  {
    name: 'saves, but opens no menu after the poster was closed,',
    picture: 'poster.png',
    isClosed: true,
    saved: 1,
    shared: 0,
  },
  { name: 'does neither if the drawing fails', saved: 0, shared: 0 },
])('$name once the poster is drawn', async ({ picture, isClosed, saved, shared }) => {
  // Takes over the promise's `resolve` once the drawing starts, so the test decides when it ends.
  let finish = (): void => {}
  const poster = usePoster(async () => {
    await new Promise<void>((resolve) => (finish = resolve))
    return picture ?? Promise.reject(new Error('No memory'))
  })
  poster.show()
  // Not awaited: both actions wait for a drawing that ends only at `finish()` below, so awaiting
  // them here would hang the test.
  void poster.saveShareImageToAlbum()
  void poster.openNativeShare()
  if (isClosed) poster.isShown.value = false
  expect(share.system).not.toHaveBeenCalled()
  finish()
  await flushPromises()
  expect(saveToAlbum).toHaveBeenCalledTimes(saved)
  expect(share.system).toHaveBeenCalledTimes(shared)
})
