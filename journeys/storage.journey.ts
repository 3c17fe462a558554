/*
 * Breaks browser storage in three ways and checks each time that login and the community still
 * work. Every fault becomes a test of its own, and is installed before login, so the app's first
 * access to storage already meets it.
 */
import { expect, test } from './fixtures'
import { logIn } from './logIn'

/** Each runs in every document, before its own scripts. */
const faults: Record<string, () => void> = {
  'storage is full': () => {
    Storage.prototype.setItem = () => {
      throw new DOMException('full', 'QuotaExceededError')
    }
  },
  'storage is denied': () => {
    // Here the mere reading of the property throws, so even a check whether it exists fails, not
    // just a call on it.
    for (const name of ['localStorage', 'sessionStorage', 'indexedDB']) {
      Object.defineProperty(window, name, {
        get() {
          throw new DOMException('denied', 'SecurityError')
        },
      })
    }
  },
  'IndexedDB never responds': () => {
    // The answer is a bare object that fires no events, so a handler set on it waits forever.
    Object.defineProperty(indexedDB, 'open', { value: () => ({}) })
  },
}

for (const [name, fault] of Object.entries(faults)) {
  test(`a rider logs in and opens the community while ${name}`, async ({ page }) => {
    await page.addInitScript(fault)
    // Without storage, the simulated phone can't read the permissions that journeys grant in advance.
    await page.addLocatorHandler(
      page.getByRole('button', { name: '允许', exact: true }),
      (allow) => allow.tap(),
      { noWaitAfter: true },
    )
    await logIn(page)
    await expect(page.getByText('追风 500').first()).toBeVisible()

    await page.getByRole('button', { name: '社区', exact: true }).tap()
    await expect(page.frameLocator('iframe').getByRole('button', { name: '我的 山野的风' })).toBeVisible()
  })
}
