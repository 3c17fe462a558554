import { gzipSync } from 'node:zlib'
import type { Page } from '@playwright/test'
import { logIn } from '../journeys/logIn'
import type { Bench } from './bench'

const TAB = '社区'
const FIRST_POST = '[data-page="pages/index/index"] article'

/** Milliseconds from the tap to the frame that shows the community's first posts. */
async function openCommunity(page: Page): Promise<number> {
  await page.goto('/')
  const tab = page.getByRole('button', { name: TAB, exact: true })
  await tab.waitFor()
  await page.waitForLoadState('networkidle')
  return tab.evaluate(async (element: HTMLElement, selector) => {
    const begun = performance.now()
    element.click()
    while (!document.querySelector('iframe')?.contentDocument?.querySelector(selector)) {
      await new Promise(requestAnimationFrame)
    }
    await new Promise(requestAnimationFrame)
    return performance.now() - begun
  }, FIRST_POST)
}

/** All scripts that the community's document has loaded by then, in KB after gzip. */
async function weighScripts(page: Page): Promise<number> {
  const scripts = await page.locator('iframe').evaluate((frame: HTMLIFrameElement) => {
    const loaded = frame.contentWindow?.performance.getEntriesByType('resource') ?? []
    return loaded.map(({ name }) => name).filter((name) => new URL(name).pathname.endsWith('.js'))
  })
  const texts = await Promise.all([...new Set(scripts)].map(async (url) => (await fetch(url)).text()))
  return texts.reduce((sum, text) => sum + gzipSync(text).length, 0) / 1024
}

export default [
  {
    name: 'Community, with an empty cache, to its first posts',
    limit: 1500,
    asShipped: true,
    run: ({ load }) => load('/hybrid/html/cmty/index.html', FIRST_POST),
  },
  {
    name: 'Community, warm, from the tap on its tab to its first posts',
    limit: 1000,
    asShipped: true,
    async run({ page, inNewTab }) {
      await logIn(page)
      await openCommunity(page)
      return openCommunity((await inNewTab()).page)
    },
  },
  {
    name: 'Scripts of the community until its first posts',
    unit: 'KB',
    limit: 150,
    asShipped: true,
    async run({ page }) {
      await logIn(page)
      await openCommunity(page)
      return weighScripts(page)
    },
  },
] satisfies Bench[]
