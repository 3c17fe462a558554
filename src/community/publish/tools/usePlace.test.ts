/*
 * Covers a search for the place that ends after another page has put up its own loading mask.
 * Hiding the search's spinner must not take that mask away.
 */
import { expect, it, vi } from 'vitest'
import { delay } from '@/kit/delay'
import { getPosition } from '@/kit/devices'
import { isBlocked, showLoading } from '@/kit/feedback'
import { editorKinds } from '../editor/editorKinds'
import { readForm } from '../editor/form'
import { usePlace } from './usePlace'

vi.mock('@/kit/devices')
vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  useUntilVisible: () => async () => {},
}))

it('leaves the mask of the next page alone when the place is found late', async () => {
  vi.useFakeTimers()
  // Fails after a second, which leaves time to show the second mask meanwhile.
  vi.mocked(getPosition).mockImplementation(async () => delay(1000).then(() => Promise.reject(new Error())))
  // Not awaited, because the search has to be still running when the next mask appears.
  void usePlace(readForm({}), editorKinds.weibo).getLocation()
  showLoading('', { mask: true })
  await vi.advanceTimersByTimeAsync(1000)
  expect(isBlocked()).toBe(true)
})
