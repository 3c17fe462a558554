/*
 * Checks the upgrade popup from the version check onwards, with a mocked reply and a page loader
 * that can be made to fail. `offerUpdate` runs the check and lets all timers finish, so the popup
 * has opened or failed by the time it returns.
 */
import { type Component, createApp } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { byAddress, createPages, getCurrentPages } from '@/kit/pages'
import { texts } from '@/kit/text'
import { clickCheckAppVersion } from '@/phone/app'
import UpgradePopupPage from './UpgradePopupPage.vue'

const UPGRADE = 'pages/popup/upgradePopup'

/**
 * `vi.mock` factories run before the file's ordinary constants exist, so the mock they use has to
 * be hoisted as well.
 */
const request = vi.hoisted(() => vi.fn())
vi.mock('@/kit/pages/release')
// Only `request` is replaced; the module's other exports stay real.
vi.mock('@/phone/core/http', async (load) => ({ ...(await load<object>()), request }))

const loadPopup = vi.fn<() => Promise<{ default: Component }>>()
let unmount = () => {}

async function offerUpdate(updateType: number): Promise<void> {
  request.mockResolvedValue({ code: 200, message: '', data: { versionNo: '99.0.0', updateType } })
  await clickCheckAppVersion()
  await vi.runAllTimersAsync()
}

beforeEach(async () => {
  vi.useFakeTimers()
  history.replaceState(null, '', '#/')
  loadPopup.mockResolvedValue({ default: UpgradePopupPage })
  const home = { page: async () => ({ default: { setup: () => () => 'home' } }) }
  const routes = { home, [UPGRADE]: { overlay: true, page: loadPopup } }
  const app = createApp(createPages({ routes, entry: 'home', topLevel: ['home'] }))
  app.use(texts).mount(document.body.appendChild(document.createElement('div')))
  unmount = () => app.unmount()
  await vi.runAllTimersAsync()
})
afterEach(() => {
  unmount()
  vi.useRealTimers()
})

it('shows the version when its code loads at the second try', async () => {
  // This rejection is used up by the first load. The retry button then gets the component set in
  // `beforeEach`.
  loadPopup.mockRejectedValueOnce(new Error('offline'))
  await offerUpdate(2)
  expect(document.body.textContent).not.toContain('99.0.0')
  document.querySelector<HTMLElement>('.wait button')?.click()
  await vi.runAllTimersAsync()
  expect(document.body.textContent).toContain('99.0.0')
})

// Type 2 is optional and type 1 is required. The tab switch closes the popup in both cases, but
// the required one must end up above home again.
it.each([
  ['an optional update stays away', 2, ['home']],
  ['a required update comes back', 1, ['home', UPGRADE]],
])('after a link has switched the tab, %s', async (_, updateType, routes) => {
  await offerUpdate(updateType)
  await byAddress.switchTab('home')
  await vi.runAllTimersAsync()
  expect(getCurrentPages().map(({ route }) => route)).toEqual(routes)
})
