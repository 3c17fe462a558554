/*
 * Registers the tests that open the pages of both apps with their examples and check what the
 * screen shows. The page table supplies the routes, and the first test of each app compares it
 * with the running app. Unless sheets are wanted, visits that need no special state share one test
 * per feature and one running app; the others get a test each. Both kinds end in `checkPage`,
 * whose soft checks let one run report several faults.
 */
import type { Page } from '@playwright/test'
import type { Example, Scene } from '../sandbox/examples'
import { loadExamples } from '../sandbox/features'
import { readPageTables } from '../sandbox/pageTables'
import type { Sandbox } from '../sandbox/server'
import { accessibilityFaults, screenFaults } from './everyPage/checks'
import { expect, test } from './fixtures'
import { firstRoute, openPage, showPage, topPage, type Visit } from './openPage'
import { atRest } from './rest'
import { NARROW, snap, wantsSheets } from './sheets/snap'

/**
 * Time for one visit: a shared test with 12 visits gets 12 × 30 s = 360 s.
 */
const TIMEOUT_MS = 30_000

// A trace would slow every page down.
test.use({ trace: 'off' })

const examplesOf = { phone: await loadExamples('telematics'), community: await loadExamples('community') }

for (const app of ['phone', 'community'] as const) {
  const entries = readPageTables(app)
  const examples = examplesOf[app]

  test(`no page or example of the ${app} app is left out`, async ({ page, sandbox, phone }) => {
    await openPage(page, sandbox, { app, route: firstRoute(app) })
    const routes = entries.map(({ route }) => route).sort()
    await expect.poll(() => phone(({ pages }) => pages.routes().sort())).toEqual(routes)
    // Visits are built from the table alone, so an example under a route missing there would
    // otherwise be dropped silently.
    expect(Object.keys(examples).filter((route) => !routes.includes(route))).toEqual([])
  })

  // A page with a list of three examples gives three visits, and a page without examples still
  // gives one, with an empty example.
  const visits = entries.flatMap(({ route, feature }) =>
    [examples[route] ?? {}].flat().map((example) => ({ app, route, feature, example })),
  )
  for (const feature of new Set(entries.map((entry) => entry.feature))) {
    const own = visits.filter((visit) => visit.feature === feature)
    const together = wantsSheets ? [] : own.filter(({ example }) => needsNoState(example))
    const apart = own.filter((visit) => !together.includes(visit))

    if (together.length) {
      test(feature, async ({ page, sandbox }) => {
        test.setTimeout(together.length * TIMEOUT_MS)
        await page.setViewportSize(NARROW)
        let scene: Scene | undefined
        for (const visit of together) {
          await test.step([visit.route, visit.example.name].join(' '), async () => {
            // The first visit starts the app; its scene carries the later ones.
            if (scene) await showPage(page, scene, { ...visit, takesPlace: true })
            else scene = await openPage(page, sandbox, visit)
            await checkPage(page, sandbox, visit)
          })
        }
      })
    }

    for (const visit of apart) {
      const { route, example } = visit
      test([feature, route, example.name].join(' ').trim(), async ({ page, sandbox, expectedErrors }) => {
        // Added to the fixture's own array, because `prepareContext` reads that one once the test
        // is over.
        expectedErrors.push(...(example.expectedErrors ?? []))
        if (wantsSheets) {
          for (const language of ['zh-CN', 'en-US'] as const) {
            await openPage(page, sandbox, { ...visit, language })
            await snap(page)
            await page.goto('about:blank')
            sandbox.reset()
          }
        }
        await page.setViewportSize(NARROW)
        await page.emulateMedia({ colorScheme: 'light' })
        await openPage(page, sandbox, visit)
        await checkPage(page, sandbox, visit)
      })
    }
  }
}

/** Such pages open one after the other in an app that runs: starting it takes longer than most of them. */
function needsNoState({ account, guest, situations, prepare, storage, expectedErrors }: Example): boolean {
  return !(account || guest || situations || prepare || storage || expectedErrors)
}

/** Errors in the page and its console fail every journey, so they need no check here. */
async function checkPage(page: Page, sandbox: Sandbox, { route, example = {} }: Visit): Promise<void> {
  const known = test.info().errors.length
  const expectNone = (message: string, faults: () => Promise<string[]>) =>
    expect.configure({ soft: true, timeout: 10_000 }).poll(faults, { message }).toEqual([])

  await atRest(page)
  await expectNone('In Chinese', () => screenFaults(page, example))
  // Earlier visits of a shared test may have left errors, so only new ones count: with 2 before
  // and 2 now the page goes on, with 3 it skips these checks.
  if (test.info().errors.length === known) {
    expect.soft(await accessibilityFaults(page), 'Accessibility').toEqual([])
    await setLanguage(page, 'en-US')
    await expectNone('In English', () => screenFaults(page, example))
    // The next visit may run in the same app, and its first check expects Chinese.
    await setLanguage(page, 'zh-CN')
  }
  expect.soft(sandbox.unanswered, 'Requests that no stand-in answers').toEqual([])
  await expect.soft(topPage(page)).toHaveAttribute('data-page', example.leadsTo ?? route)
}

const setLanguage = (page: Page, language: 'zh-CN' | 'en-US'): Promise<void> =>
  page.evaluate((language) => window.__phone?.texts.setLanguage(language), language)
