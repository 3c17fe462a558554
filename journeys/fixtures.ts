import { expect, test as base } from '@playwright/test'
import { type Sandbox, startSandbox } from '../sandbox/server'
import { type PhoneState, preparePhone, trusting } from './prepare'

export { expect }

interface Fixtures {
  /** The stand-ins behind the page: new for each journey, with their situations, faults and clock. */
  sandbox: Sandbox
  /** Errors in the page or its console that a journey provokes on purpose; any other fails it. */
  expectedErrors: RegExp[]
  /** How the phone is before the app starts. */
  phoneState: PhoneState
  /** Does something to the phone while the app runs: `phone(({ state }) => (state.network = 'none'))`. */
  phone: <T>(change: (phone: NonNullable<Window['__phone']>) => T) => Promise<T>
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

  expectedErrors: async ({ browserName: _ }, use) => use([]),
  phoneState: [trusting, { option: true }],
  phone: async ({ page }, use) => {
    await use(async (change) => {
      await page.waitForFunction(() => window.__phone)
      const phone = await page.evaluateHandle(() => window.__phone!)
      return phone.evaluate(change, undefined)
    })
  },

  prepared: [
    async ({ context, server, phoneState, expectedErrors }, use) => {
      await preparePhone(context, server.url, phoneState)
      const errors: string[] = []
      context.on('weberror', (error) => errors.push(error.error().stack ?? error.error().message))
      context.on('console', (message) => {
        if (message.type() === 'error') errors.push(`${message.text()} (${message.location().url})`)
      })
      await use()
      expect(errors.filter((error) => !expectedErrors.some((known) => known.test(error)))).toEqual([])
    },
    { auto: true },
  ],
})
