import { type BrowserContext, type Disposable, expect, type Page, test as base } from '@playwright/test'
import type { Example, Scene } from '../sandbox/examples'
import { type Sandbox, startSandbox } from '../sandbox/server'
import { openPage } from './openPage'
import { type PhoneState, preparePhone, trusting } from './prepare'
import { renewContext, takeContext } from './sharedContext'

export { expect }

/** Starts the app logged in and opens the route, in `page` unless another one is given. */
type Opener = (route: string, example?: Example & { page?: Page }) => Promise<Scene>

interface Fixtures {
  /** The stand-ins behind the page: new for each journey, with their situations, faults and clock. */
  sandbox: Sandbox
  /** Errors in the page or its console that a journey provokes on purpose; any other fails it. */
  expectedErrors: RegExp[]
  /** How the phone is before the app starts. */
  phoneState: PhoneState
  /** Does something to the phone while the app runs: `phone(({ state }) => (state.network = 'none'))`. */
  phone: <T>(change: (phone: NonNullable<Window['__phone']>) => T) => Promise<T>
  /** A page of the phone app, above the vehicle tab. */
  openPhone: Opener
  /** A page of the community, in a plain browser. */
  openCommunity: Opener
  /** Another person's device, on the same stand-ins: `openPhone(route, { page: secondPage, account })`. */
  secondPage: Page
  /** Gives a browser context the simulated phone until it is disposed of, and fails the journey on errors in it. */
  prepareContext: (context: BrowserContext) => Promise<Disposable>
  prepared: void
}

export const test = base.extend<Fixtures, { server: Sandbox }>({
  server: [
    async ({ browserName: _ }, use) => {
      const server = await startSandbox()
      await use(server)
      await server.close()
    },
    { scope: 'worker' },
  ],
  sandbox: [
    async ({ server }, use) => {
      server.reset()
      await use(server)
    },
    { auto: true },
  ],
  baseURL: ({ server }, use) => use(server.url),
  context: async ({ browser, viewport, userAgent, locale, timezoneId, colorScheme }, use, journey) => {
    const device = { viewport, userAgent, locale, timezoneId, colorScheme }
    const context = await takeContext(browser, device)
    await use(context)
    // After a failure the worker ends, and the last screenshot shows the page as it was.
    if (journey.status === journey.expectedStatus) await renewContext(context)
  },
  page: async ({ context }, use) => use(context.pages()[0] ?? (await context.newPage())),

  expectedErrors: async ({ browserName: _ }, use) => use([]),
  phoneState: [trusting, { option: true }],
  phone: async ({ page }, use) => {
    await use(async (change) => {
      await page.waitForFunction(() => window.__phone)
      const phone = await page.evaluateHandle(() => window.__phone!)
      return phone.evaluate(change, undefined)
    })
  },

  openPhone: ({ page, sandbox }, use) =>
    use((route, example) => openPage(example?.page ?? page, sandbox, { app: 'phone', route, example })),
  openCommunity: ({ page, sandbox }, use) =>
    use((route, example) => openPage(example?.page ?? page, sandbox, { app: 'community', route, example })),
  secondPage: async ({ browser, prepareContext }, use) => {
    const context = await browser.newContext()
    await prepareContext(context)
    await use(await context.newPage())
    await context.close()
  },

  prepareContext: async ({ server, phoneState, expectedErrors }, use) => {
    const errors: string[] = []
    await use(async (context) => {
      context.on('weberror', (error) => errors.push(error.error().stack ?? error.error().message))
      context.on('console', (message) => {
        if (message.type() === 'error') errors.push(`${message.text()} (${message.location().url})`)
      })
      return preparePhone(context, server.url, phoneState)
    })
    expect(errors.filter((error) => !expectedErrors.some((known) => known.test(error)))).toEqual([])
  },
  prepared: [
    async ({ context, prepareContext }, use) => {
      const phone = await prepareContext(context)
      await use()
      await phone.dispose()
    },
    { auto: true },
  ],
})
