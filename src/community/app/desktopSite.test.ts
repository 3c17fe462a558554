/*
 * Checks which desktop address a phone URL leads to. The device is fixed as a desktop, and
 * `goToAddress` is a stub that reports success, so the target can be read from its calls.
 * `webStorage` carries the requested URL from one jump to the next within a test.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { goToAddress, ownAddress } from '@/kit/system'
import { webStorage } from '@/kit/storage'
import { useInit } from '@/community/store'
import { jumpPcUrl, redirectDesktop } from './desktopSite'

vi.mock('@/kit/system', async (load) => ({
  ...(await load<object>()),
  goToAddress: vi.fn(() => true),
  ownAddress: vi.fn(),
  systemInfo: () => ({ deviceType: 'pc' }),
}))

const SITE = 'https://m.example/'

beforeEach(() => {
  // Forgets the recorded calls but keeps the stub's `true`; the last test counts calls exactly.
  vi.mocked(goToAddress).mockClear()
  webStorage.clear()
  setActivePinia(createPinia())
})

it.each([
  ['packageA/post-page/post-page?id=7&click_id=3', 'post/7?clickId=3'],
  ['packageA/ucard/ucard?id=9', 'user?uid=9&clickId='],
  ['packageA/ucard/ucard', 'user?clickId='],
  ['packageC/columnsDetails/columnsDetails?id=5&type=2', 'colleges/details?5&type=2&clickId='],
  ['packageA/forum-detail/normal?fid=345', 'forum?id=345&clickId='],
  ['packageA/set/set', ''],
])('knows the desktop page for %s', (route, path) => {
  useInit().setInitConfig({ pc_set: { is_jump: 1, jump_type: 2, pc_url: 'https://pc.example/' } })
  vi.mocked(ownAddress).mockReturnValue(`${SITE}#/${route}`)
  expect(redirectDesktop()).toBe(true)
  expect(goToAddress).toHaveBeenCalledWith(`https://pc.example/${path}`)

  // The desktop site's login redirects back once, with a code.
  jumpPcUrl('c')
  // Without a counterpart the address has no "?" yet, so the code must open the query itself.
  const joint = path ? '&' : '?'
  expect(goToAddress).toHaveBeenLastCalledWith(`https://pc.example/${path}${joint}authCode=c`)
  // The jump before this one was the second use of the stored URL and removed it, which leaves
  // just the site's root.
  jumpPcUrl('c')
  expect(goToAddress).toHaveBeenLastCalledWith('https://pc.example/?authCode=c')
})

it('shows the community in a frame, but not pages that are made for phones', () => {
  // Strings on purpose: `redirectDesktop` compares `jump_type` strictly with 1, so this passes
  // only if `setInitConfig` turns them into numbers.
  useInit().setInitConfig({ pc_set: { is_jump: '1', jump_type: '1', frame_url: 'https://pc.example' } })
  vi.mocked(ownAddress).mockReturnValue(`${SITE}#/packageA/a?id=1&b=2`)
  expect(redirectDesktop()).toBe(true)
  expect(goToAddress).toHaveBeenCalledExactlyOnceWith(
    'https://pc.example/frameweb/index/frameweb?url=https%3A%2F%2Fm.example%2F&url1=%2FpackageA%2Fa%3Fid%3D1%26b%3D2',
  )
  vi.mocked(ownAddress).mockReturnValue(`${SITE}#/packageD/bless/index`)
  expect(redirectDesktop()).toBe(false)
})
