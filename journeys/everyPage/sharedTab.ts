/*
 * Replaces the `context` and `page` fixtures so that tests borrow one long-lived tab instead of
 * opening their own. The worker fixture `tab` owns the context and closes it at the end; the other
 * two only clean up after each test.
 */
import type { Page } from '@playwright/test'
import { test as base } from '../fixtures'

/** One tab serves all pages of a worker, so the apps' code is fetched and compiled once. Its storage is emptied. */
export const test = base.extend<object, { tab: Page }>({
  tab: [
    async ({ browser }, use, { project }) => {
      const { contextOptions, viewport, hasTouch, isMobile, locale, timezoneId } = project.use
      const device = { ...contextOptions, viewport, hasTouch, isMobile, locale, timezoneId }
      const context = await browser.newContext(device)
      await use(await context.newPage())
      await context.close()
    },
    { scope: 'worker' },
  ],
  context: async ({ tab }, use) => {
    await use(tab.context())
    // The context outlives the test, so listeners left on it would go on collecting errors during
    // later tests.
    await tab.context().removeAllListeners('console', { behavior: 'wait' })
    await tab.context().removeAllListeners('weberror', { behavior: 'wait' })
  },
  page: async ({ tab, server }, use) => {
    await use(tab)
    await tab.goto(`${server.url}/sandbox/blank`)
    await tab.evaluate(async () => {
      localStorage.clear()
      sessionStorage.clear()
      for (const { name = '' } of await indexedDB.databases()) indexedDB.deleteDatabase(name)
    })
  },
})
