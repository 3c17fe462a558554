// Renews the README's screenshots from the last build.
import { writeFile } from 'node:fs/promises'
import { chromium } from '@playwright/test'
import { openPage, type Visit } from '../journeys/openPage'
import { preparePhone } from '../journeys/prepare'
import { atRest } from '../journeys/rest'
import { loadExamples } from '../sandbox/features'
import { startSandbox } from '../sandbox/server'
import { findBrowser } from './setup.mjs'

/**
 * Each key becomes the file name under `docs/`. `colorScheme` goes to the browser context, the
 * other fields to `openPage`; a screen without it passes undefined, which leaves Playwright's
 * default.
 */
const SCREENS: Record<string, Visit & { colorScheme?: 'dark' }> = {
  vehicle: { app: 'phone', route: 'pages/home/userCar/userCar' },
  trip: { app: 'phone', route: 'pages/baseInfo/itineraryDetails/itineraryDetails' },
  settings: { app: 'phone', route: 'pages/home/userCar/carSetting', colorScheme: 'dark', language: 'en-US' },
  community: { app: 'community', route: 'pages/index/index' },
  mall: { app: 'community', route: 'pages/mix-mall/index/index' },
}
/** Maps and charts draw for a moment after their data has come. */
const DRAWING_MS = 1500

/**
 * Keyed by app first and then by route, so that a screen's `app` and `route` find its example
 * below.
 */
const examples = { phone: await loadExamples('telematics'), community: await loadExamples('community') }
const sandbox = await startSandbox()
const browser = await chromium.launch({ executablePath: findBrowser() })

for (const [name, { colorScheme, ...visit }] of Object.entries(SCREENS)) {
  // A context for each screen keeps storage, language and colour scheme of one from reaching the
  // next.
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    colorScheme,
    reducedMotion: 'reduce',
  })
  await preparePhone(context, sandbox.url)
  const page = await context.newPage()
  // An entry may be one example or a list of them: `[x].flat()[0]` takes the first in either case,
  // and gives undefined for a route without any.
  await openPage(page, sandbox, { ...visit, example: [examples[visit.app][visit.route]].flat()[0] })
  await atRest(page)
  await page.waitForTimeout(DRAWING_MS)
  // Playwright itself writes no WebP, which is a fraction of the size.
  const session = await context.newCDPSession(page)
  const { data } = await session.send('Page.captureScreenshot', { format: 'webp', quality: 85 })
  // The protocol returns the image as base64 text, which `writeFile` decodes to bytes.
  await writeFile(`docs/${name}.webp`, data, 'base64')
  await context.close()
}

await browser.close()
await sandbox.close()
