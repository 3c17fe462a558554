import { gzipSync } from 'node:zlib'
import type { Page } from '@playwright/test'
import { logIn } from '../journeys/logIn'
import { atRest, watchRequests } from '../journeys/rest'
import type { Bench } from './bench'

const REST_MS = 1500
const TAB = '社区'
const FIRST_POST = '[data-page="pages/index/index"] article'

/** The milliseconds from the tap to the frame that shows the first posts, and the scripts requested until then. */
async function openCommunity(page: Page): Promise<{ ms: number; scripts: string[] }> {
  watchRequests(page)
  await page.goto('/')
  // The vehicle tab loads in several steps, and they aren't the community's.
  await page.getByText('本月里程').waitFor()
  await page.waitForTimeout(REST_MS)
  await atRest(page)
  const tab = page.getByRole('button', { name: TAB, exact: true })
  return tab.evaluate(async (element: HTMLElement, selector) => {
    const begun = performance.now()
    element.click()
    const shown = await whenShown(() =>
      document.querySelector('iframe')?.contentDocument?.querySelector(selector),
    )
    const community = document.querySelector('iframe')?.contentWindow
    // Unlike the resource timings, the document also lists the scripts that are still on their way.
    const tags = community?.document.querySelectorAll<HTMLScriptElement | HTMLLinkElement>(
      'script[src], link[rel=modulepreload]',
    )
    const loaded = community?.performance.getEntriesByType('resource') ?? []
    const urls = [...(tags ?? [])].map((tag) => ('src' in tag ? tag.src : tag.href))
    const scripts = [...urls, ...loaded.map(({ name }) => name)].filter((url) => url.endsWith('.js'))
    return { ms: shown - begun, scripts }
  }, FIRST_POST)
}

/** How much the shown page has moved by itself: the share of the screen, times how far. */
const layoutShift = (page: Page): Promise<number> =>
  page.evaluate(async (restMs) => {
    let sum = 0
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries()) if ('value' in entry) sum += Number(entry.value)
    }).observe({ type: 'layout-shift', buffered: true })
    await new Promise((resolve) => setTimeout(resolve, restMs))
    return sum
  }, REST_MS)

/** In KB after gzip. */
async function weigh(scripts: string[]): Promise<number> {
  const texts = await Promise.all([...new Set(scripts)].map(async (url) => (await fetch(url)).text()))
  return texts.reduce((sum, text) => sum + gzipSync(text).length, 0) / 1024
}

export default [
  {
    name: 'Community, with an empty cache, to its first posts',
    limit: 1100,
    asShipped: true,
    run: ({ load }) => load('/hybrid/html/cmty/index.html', FIRST_POST),
  },
  {
    name: 'Layout shift of the community, with an empty cache',
    unit: '',
    limit: 0.02,
    asShipped: true,
    async run({ page, load }) {
      await load('/hybrid/html/cmty/index.html', FIRST_POST)
      return layoutShift(page)
    },
  },
  {
    name: 'Community, warm, from the tap on its tab to its first posts',
    limit: 700,
    asShipped: true,
    async run({ page, inNewTab }) {
      await logIn(page)
      await openCommunity(page)
      return (await openCommunity((await inNewTab()).page)).ms
    },
  },
  {
    name: 'Scripts of the community until its first posts',
    unit: 'KB',
    limit: 150,
    asShipped: true,
    async run({ page }) {
      await logIn(page)
      return weigh((await openCommunity(page)).scripts)
    },
  },
] satisfies Bench[]
