import type { CDPSession } from '@playwright/test'
import { openPage } from '../journeys/openPage'
import { tripRecord } from '../sandbox/telematics/trips'
import { HOUR } from '../sandbox/world/time'
import { trips } from '../sandbox/world/trips'
import { vehicles } from '../sandbox/world/vehicles'
import { type Bench, type Round, sharedFigures } from './bench'

const TEAM_REFRESH_MS = 2000
const VEHICLE_POLLING_MS = 3000
const TEN_MINUTES = 300

/** Opens the trip of 20,000 points; times count from the end of its response. */
async function openTour({ page, sandbox }: Round) {
  const vehicle = vehicles(sandbox.world).all[0]!
  const tour = trips(sandbox.world)
    .of(vehicle)
    .find(({ intervalSeconds }) => intervalSeconds === 1)!
  const transmitData = { fenceData: tripRecord(tour), carVin: vehicle.carVin, terminalId: vehicle.terminalId }
  await openPage(page, sandbox, { app: 'phone', route: 'pages/home/userCar/userCar' })
  return page.evaluate(async (transmitData) => {
    const tasks: PerformanceEntry[] = []
    new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask' })
    performance.clearResourceTimings()
    await window.__phone?.pages.show('/pages/baseInfo/itineraryDetails/itineraryDetails', { transmitData })
    while (document.querySelectorAll('.uplot, .top-speed').length < 3)
      await new Promise(requestAnimationFrame)
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
    const shownAt = performance.now()
    await new Promise((resolve) => requestIdleCallback(resolve))

    const response = performance
      .getEntriesByType('resource')
      .find(({ name }) => name.includes('HistoryTrack'))!
    const respondedAt = response.startTime + response.duration
    const durations = tasks
      .filter(({ startTime, duration }) => startTime + duration > respondedAt)
      .map(({ duration }) => duration)
    return {
      shownMs: shownAt - respondedAt,
      longestTaskMs: Math.max(0, ...durations),
      elements: document.querySelectorAll('.trip-detail *').length,
    }
  }, transmitData)
}

async function metric(browser: CDPSession, wanted: string): Promise<number> {
  const { metrics } = await browser.send('Performance.getMetrics')
  return metrics.find(({ name }) => name === wanted)?.value ?? NaN
}

/** The time in served scripts and in what they call. The browser's "ScriptDuration" misses what follows an `await`. */
async function scriptMs(browser: CDPSession, run: () => Promise<unknown>): Promise<number> {
  await browser.send('Profiler.enable')
  await browser.send('Profiler.start')
  await run()
  const { nodes, samples = [], timeDeltas = [] } = (await browser.send('Profiler.stop')).profile
  const counted = new Set<number>()
  for (const { id, callFrame, children = [] } of nodes) {
    if (counted.has(id) || callFrame.url.startsWith('http'))
      [id, ...children].forEach((node) => counted.add(node))
  }
  return samples.reduce((sum, id, index) => sum + (counted.has(id) ? timeDeltas[index]! : 0), 0) / 1000
}

/** The map of a team of 50. `delays` replaces the delays of the page's timers. */
async function openTeam({ page, sandbox }: Round, delays: Record<number, number>) {
  await openPage(page, sandbox, {
    app: 'phone',
    route: 'pages/teamRide/teamMap',
    example: { situations: ['leading a team of 50'] },
  })
  await page.locator('.member-pin').nth(48).waitFor({ state: 'attached' })
  await page.evaluate((delays) => {
    const native = window.setTimeout.bind(window)
    Object.assign(window, {
      setTimeout(run: () => void, ms = 0) {
        return native(run, delays[ms] ?? ms)
      },
    })
  }, delays)
  const browser = await page.context().newCDPSession(page)
  await browser.send('Performance.enable')

  async function refresh(times: number): Promise<void> {
    for (let count = 0; count < times; count++) {
      await page.waitForResponse(/MemberDetail/)
      // The members ride as far as they would have in the time that was skipped.
      sandbox.world.advance(TEAM_REFRESH_MS - (delays[TEAM_REFRESH_MS] ?? TEAM_REFRESH_MS))
    }
  }
  return { browser, refresh }
}

/** In real time, so that the frames between two refreshes count; without the polling that runs on every page. */
async function refreshMs(round: Round): Promise<number> {
  const { browser, refresh } = await openTeam(round, { [VEHICLE_POLLING_MS]: HOUR })
  await refresh(4)
  return (await scriptMs(browser, () => refresh(8))) / 8
}

/** Memory doesn't depend on speed, so the refreshes follow each other as fast as this machine can. */
async function measureGrowth(round: Round) {
  const { browser, refresh } = await openTeam(round, { [TEAM_REFRESH_MS]: 0 })
  async function sample() {
    // The console would hold on to every response that was logged.
    await browser.send('Runtime.discardConsoleEntries')
    await browser.send('HeapProfiler.collectGarbage')
    return { heap: await metric(browser, 'JSHeapUsedSize'), elements: await metric(browser, 'Nodes') }
  }
  await refresh(30)
  const before = await sample()
  await refresh(TEN_MINUTES)
  const after = await sample()
  return {
    heap: (after.heap / before.heap - 1) * 100,
    elements: (after.elements / before.elements - 1) * 100,
  }
}

const tour = sharedFigures(openTour)
const growth = sharedFigures(measureGrowth)

export default [
  {
    name: 'A trip of 20,000 points, response to track and charts',
    limit: 1000,
    run: tour('shownMs'),
  },
  { name: 'Its longest task', limit: 200, run: tour('longestTaskMs') },
  { name: 'Its elements', unit: '', limit: 800, run: tour('elements') },
  { name: 'Script for one refresh of a team of 50', limit: 20, run: refreshMs },
  {
    name: 'Growth of the heap in ten minutes of them',
    unit: '%',
    limit: 10,
    unthrottled: true,
    run: growth('heap'),
  },
  {
    name: 'Growth of the elements',
    unit: '%',
    limit: 2,
    unthrottled: true,
    run: growth('elements'),
  },
] satisfies Bench[]
