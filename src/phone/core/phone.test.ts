/*
 * Runs `openStorePage` twice per system: first the store app opens, then it fails and the web page
 * has to take over. Both device calls and `systemInfo` are mocked.
 */
import { expect, it, vi } from 'vitest'
import { openApp } from '@/kit/devices'
import { openWindow, systemInfo } from '@/kit/system'
import { openStorePage } from './phone'

vi.mock('@/kit/devices')
vi.mock('@/kit/system', async (load) => ({
  ...(await load<object>()),
  openWindow: vi.fn(),
  systemInfo: vi.fn(),
}))

it.each([
  ['android', /^market:\/\/details\?id=com\.example\.rider$/, /\?pkgname=com\.example\.rider$/],
  ['ios', /^itms-apps:.*\/cn\/app\/com\.example\.rider\/id1600000000$/, /^http.*\/id1600000000$/],
] as const)('leads to the store of %s, and to its web page without one', async (os, link, page) => {
  // Without this, the `openWindow` call from the previous row would still count and break the
  // `not.toHaveBeenCalled` check below.
  vi.clearAllMocks()
  vi.mocked(openApp).mockResolvedValueOnce()
  vi.mocked(systemInfo, { partial: true }).mockReturnValue({ os })
  await openStorePage()
  expect(openApp).toHaveBeenLastCalledWith({ link: expect.stringMatching(link) })
  expect(openWindow).not.toHaveBeenCalled()

  vi.mocked(openApp).mockRejectedValueOnce({ code: 2, message: 'There is no store.' })
  await openStorePage()
  expect(openWindow).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(page))
})
