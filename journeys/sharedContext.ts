import type { Browser, BrowserContext, BrowserContextOptions } from '@playwright/test'

/**
 * The context that a worker's journeys share, so that each finds the apps' code fetched and compiled. It belongs to one
 * kind of device: a journey on another one gets a new context.
 */
let shared: { context: BrowserContext; device: string } | undefined

export async function takeContext(browser: Browser, options: BrowserContextOptions): Promise<BrowserContext> {
  const device = JSON.stringify(options)
  if (shared?.device !== device) {
    await shared?.context.close()
    shared = { context: await browser.newContext(options), device }
  }
  return shared.context
}

/** Leaves the next journey one empty page, and nothing that this one has stored or changed. */
export async function renewContext(context: BrowserContext): Promise<void> {
  const used = context.pages()
  // A clock that was set can't be taken back.
  const hasOwnClock = await used[0]?.evaluate(() => !String(setTimeout).includes('[native code]'))
  if (!used.length || hasOwnClock) {
    shared = undefined
    return context.close()
  }

  // The new page comes first: with the last page, the compiled code would go.
  await context.newPage()
  for (const page of used) await page.close()
  await context.removeAllListeners('console', { behavior: 'wait' })
  await context.removeAllListeners('weberror', { behavior: 'wait' })
  await context.unrouteAll()
  await context.setOffline(false)
  await context.clearPermissions()
  await context.setGeolocation(null)
  await context.setStorageState({ cookies: [], origins: [] })
}
