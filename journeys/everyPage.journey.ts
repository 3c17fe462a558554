import type { Page } from '@playwright/test'
import type { Example } from '../sandbox/examples'
import { loadExamples } from '../sandbox/features'
import { readPageTables } from '../sandbox/pageTables'
import { accessibilityFaults, screenFaults } from './everyPage/checks'
import { test } from './everyPage/sharedTab'
import { expect } from './fixtures'
import { firstRoute, openPage, topPage } from './openPage'
import { settle } from './settle'
import { NARROW, snap, wantsSheets } from './sheets/snap'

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
    expect(Object.keys(examples).filter((route) => !routes.includes(route))).toEqual([])
  })

  for (const { route, feature } of entries) {
    for (const example of [examples[route] ?? {}].flat()) {
      test([feature, route, example.name].join(' ').trim(), async ({ page, sandbox, expectedErrors }) => {
        expectedErrors.push(...(example.expectedErrors ?? []))
        if (wantsSheets) {
          for (const language of ['zh-CN', 'en-US'] as const) {
            await openPage(page, sandbox, { app, route, example, language })
            await snap(page)
            await page.goto('about:blank')
            sandbox.reset()
          }
        }
        await page.setViewportSize(NARROW)
        await page.emulateMedia({ colorScheme: 'light' })
        await openPage(page, sandbox, { app, route, example })
        await checkPage(page, example)
        expect(sandbox.unanswered, 'Requests that no stand-in answers').toEqual([])
        await expect(topPage(page)).toHaveAttribute('data-page', example.leadsTo ?? route)
      })
    }
  }
}

/** Errors in the page and its console fail every journey, so they need no check here. */
async function checkPage(page: Page, example: Example): Promise<void> {
  const expectNone = (message: string, faults: () => Promise<string[]>) =>
    expect.configure({ soft: true, timeout: 10_000 }).poll(faults, { message }).toEqual([])

  await settle(page)
  await expectNone('In Chinese', () => screenFaults(page, example))
  if (test.info().errors.length) return
  expect.soft(await accessibilityFaults(page), 'Accessibility').toEqual([])
  await page.evaluate(() => window.__phone?.texts.setLanguage('en-US'))
  await expectNone('In English', () => screenFaults(page, example))
}
