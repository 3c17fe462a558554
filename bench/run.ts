/*
 * Runs the chosen bench files one after another against one sandbox server and one browser, and
 * prints a line for each bench. Every round resets the sandbox and opens a fresh browser context,
 * so no login or cache carries over from the round before. A bench receives a `Round`, whose
 * `load` and `tap` measure on the page's own clock, and returns one figure. The median of these
 * figures is held against the limit; a miss sets the exit code, and the remaining benches still
 * run.
 */
import { readdirSync } from 'node:fs'
import { pathToFileURL } from 'node:url'
import { type Browser, type BrowserContext, type CDPSession, chromium, type Page } from '@playwright/test'
import { preparePhone } from '../journeys/prepare'
import { type Sandbox, startSandbox } from '../sandbox/server'
import { findBrowser } from '../scripts/setup.mjs'
import { type Bench, type Round, SLOWDOWN } from './bench'
import { provideWhenShown } from './whenShown'

const ROUNDS = Number(process.env.ROUNDS ?? 5)
/**
 * The protocol counts bytes per second, so 9 megabits are 9 × 125,000 = 1,125,000.
 */
const MEGABIT = 1_000_000 / 8
const NETWORK = {
  offline: false,
  latency: 100,
  downloadThroughput: 9 * MEGABIT,
  uploadThroughput: 3 * MEGABIT,
}

/** `npm run bench -- trips` runs the files whose name holds "trips". */
const [wanted = ''] = process.argv.slice(2)
const files = readdirSync(import.meta.dirname).filter(
  (file) => file.endsWith('.bench.ts') && file.includes(wanted),
)

const sandbox = await startSandbox()
// The stand-in bundles the map script when it is first asked for; a provider has it ready. Browsers still download it.
await fetch(`${sandbox.url}/maps?key=first`)
const browser = await chromium.launch({ executablePath: findBrowser() })
for (const file of files) {
  const { default: benches }: { default: Bench[] } = await import(
    pathToFileURL(`${import.meta.dirname}/${file}`).href
  )
  for (const bench of benches) {
    const times: number[] = []
    for (let round = 0; round < ROUNDS; round++) times.push(await runOnce(bench, browser, sandbox))
    // `report` finds the median and both ends by their position. The comparison has to be numeric,
    // as the default sort would put 1000 before 200.
    report(
      bench,
      times.sort((one, other) => one - other),
    )
  }
}
await browser.close()
await sandbox.close()

async function runOnce(bench: Bench, browser: Browser, sandbox: Sandbox): Promise<number> {
  sandbox.reset()
  const context = await browser.newContext({
    baseURL: sandbox.url,
    viewport: { width: 375, height: 812 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
  })
  await preparePhone(context, bench.asShipped ? undefined : sandbox.url)
  await provideWhenShown(context)
  const figure = await bench.run(await openRound(context, sandbox, bench))
  await context.close()
  return figure
}

async function openRound(context: BrowserContext, sandbox: Sandbox, bench: Bench): Promise<Round> {
  // `inNewTab` comes through here again with the same context: the old tabs go, while login,
  // storage and cache stay. Throttling belongs to a page's session, so it is set anew for the new
  // tab.
  await Promise.all(context.pages().map((tab) => tab.close()))
  const page = await context.newPage()
  const phone = await context.newCDPSession(page)
  if (!bench.unthrottled) {
    await phone.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
    await phone.send('Network.enable')
    await phone.send('Network.emulateNetworkConditions', NETWORK)
  }
  return {
    page,
    sandbox,
    phone,
    inNewTab: () => openRound(context, sandbox, bench),
    ...measures(page, phone),
  }
}

function measures(page: Page, phone: CDPSession): Pick<Round, 'load' | 'tap'> {
  return {
    async load(address, selector, text = '') {
      // From a page of the same app, a new hash alone would keep the running document and its
      // clock. The blank page in between forces a full load.
      await page.goto('about:blank')
      await page.goto(address, { waitUntil: 'commit' })
      // Not by the page's `evaluate`, whose own script would first have to run on the slow phone.
      const expression = `whenShown(() => {
        const element = document.querySelector(${JSON.stringify(selector)})
        return element?.textContent.includes(${JSON.stringify(text)}) ? element : null
      })`
      const { result } = await phone.send('Runtime.evaluate', { expression, awaitPromise: true })
      return Number(result.value)
    },
    async tap(name, className) {
      const button = page.getByRole('button', { name, exact: true }).last()
      return button.evaluate(async (element, wanted) => {
        const shown = document.getElementsByClassName(wanted)
        const before = shown.length
        const begun = performance.now()
        element.dispatchEvent(new MouseEvent('click', { bubbles: true }))
        while (shown.length <= before) await new Promise(requestAnimationFrame)
        // The callback that ends the loop runs before its frame is painted, so the clock is read
        // at the start of the next one.
        await new Promise(requestAnimationFrame)
        return performance.now() - begun
      }, className)
    },
  }
}

function report({ name, limit, unit = 'ms' }: Bench, times: number[]): void {
  // Five sorted times give index 5 >> 1 = 2, the middle one; four give index 2 as well, the upper
  // of the two in the middle.
  const [median = 0, least = 0, most = 0] = [times[times.length >> 1], times[0], times.at(-1)]
  const holds = limit === undefined || median <= limit
  if (!holds) process.exitCode = 1
  const verdict = limit === undefined ? '' : holds ? `✓ within ${limit}` : `✗ over ${limit}`
  const range = `(${rounded(least)} to ${rounded(most)})`
  console.log(
    `${rounded(median).padStart(6)} ${unit.padEnd(12)}${range.padEnd(18)}${verdict.padEnd(15)}${name}`,
  )
}

/** Small figures keep decimals: a frame of 33.3 ms is over a limit of 33. */
function rounded(figure: number): string {
  return String(Number(figure.toFixed(figure < 1 ? 3 : figure < 100 ? 1 : 0)))
}
