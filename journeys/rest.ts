import { expect, type Page, type Request } from '@playwright/test'

/** How long no request may begin or end before a page counts as loaded. */
const QUIET_MS = 150

interface Traffic {
  pending: Set<Request>
  changedAt: number
}

const traffic = new WeakMap<Page, Traffic>()

/** Begins to count the page's requests, and forgets those of the document before. */
export function watchRequests(page: Page): void {
  const known = traffic.get(page)
  if (known) return known.pending.clear()

  const own: Traffic = { pending: new Set(), changedAt: 0 }
  const end = (request: Request) => {
    if (own.pending.delete(request)) own.changedAt = Date.now()
  }
  traffic.set(page, own)
  page.on('request', (request) => {
    // A video streams for as long as it plays.
    if (request.resourceType() !== 'media') own.pending.add(request)
  })
  page.on('requestfinished', end).on('requestfailed', end)
  // A fetch whose body nobody reads never finishes.
  page.on('response', (response) => response.request().resourceType() === 'fetch' && end(response.request()))
  page.on('framedetached', (frame) => [...own.pending].filter((it) => it.frame() === frame).forEach(end))
}

/** Waits until the page has its responses and has drawn them. */
export async function atRest(page: Page): Promise<void> {
  const begunAt = Date.now()
  const waitingFor = async () => {
    // A busy page may be about to send a request, so wait until it is idle.
    await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve, { timeout: 500 })))
    const { pending = [], changedAt = 0 } = traffic.get(page) ?? {}
    const isQuiet = Date.now() - Math.max(changedAt, begunAt) >= QUIET_MS
    return [...[...pending].map((request) => request.url()), ...(isQuiet ? [] : ['a pause'])]
  }
  await expect.poll(waitingFor, { message: 'The requests end', intervals: [40], timeout: 15_000 }).toEqual([])
}
