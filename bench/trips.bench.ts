import { setTimeout as wait } from 'node:timers/promises'
import type { Page } from '@playwright/test'
import { logIn } from '../journeys/logIn'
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

interface TraceEvent {
  name: string
  /** Its start and duration, in microseconds. */
  ts: number
  dur?: number
}

/**
 * The time in scripts and in what they call, read from a trace. The browser's "ScriptDuration" misses what follows an
 * `await`, and its profiler slows the scripts down.
 */
async function scriptMs(page: Page, run: () => Promise<unknown>): Promise<number> {
  const browser = page.context().browser()!
  await browser.startTracing(page, { categories: ['v8', 'v8.execute'] })
  await run()
  const { traceEvents }: { traceEvents: TraceEvent[] } = JSON.parse(String(await browser.stopTracing()))
  const calls = traceEvents.filter(({ name }) => name === 'v8.callFunction' || name === 'RunMicrotasks')
  if (!calls.length) throw new Error('The trace holds no scripts.')

  let [total, countedUntil] = [0, 0]
  // Calls lie within each other, and count once.
  for (const { ts, dur = 0 } of calls.sort((one, other) => one.ts - other.ts)) {
    total += Math.max(0, ts + dur - Math.max(ts, countedUntil))
    countedUntil = Math.max(countedUntil, ts + dur)
  }
  return total / 1000
}

/** Opens the map of a team of 50 and returns a wait for its refreshes. `delays` replaces those of the page's timers. */
async function openTeam({ page, sandbox, phone, load }: Round, delays: Record<number, number>) {
  sandbox.situation('leading a team of 50')
  // Watching the network costs script time in every request, and its speed doesn't matter here.
  await phone.send('Network.disable')
  await logIn(page)
  await load('/#/pages/teamRide/teamMap', '.member-pin')
  await page.locator('.member-pin').nth(48).waitFor({ state: 'attached' })
  await page.evaluate((delays) => {
    const native = window.setTimeout.bind(window)
    Object.assign(window, {
      setTimeout(run: () => void, ms = 0) {
        return native(run, delays[ms] ?? ms)
      },
    })
  }, delays)

  const intervalMs = delays[TEAM_REFRESH_MS] ?? TEAM_REFRESH_MS
  return async function refresh(times: number): Promise<void> {
    for (let count = 0; count < times; count++) {
      await page.waitForResponse(/MemberDetail/)
      // The members ride as far as they would have in the time that was skipped.
      sandbox.world.advance(TEAM_REFRESH_MS - intervalMs)
    }
    // Ends between two refreshes, when the last response has been handled.
    await wait(intervalMs / 2)
  }
}

/**
 * Without the polling that runs on every page, and ten times as fast as the page asks: a virtual machine takes
 * milliseconds to run code that has rested for a second, which isn't the app's. Frames between two refreshes count.
 */
async function refreshMs(round: Round): Promise<number> {
  const refresh = await openTeam(round, { [VEHICLE_POLLING_MS]: HOUR, [TEAM_REFRESH_MS]: 200 })
  await refresh(4)
  return (await scriptMs(round.page, () => refresh(8))) / 8
}

/** Memory doesn't depend on speed, so the refreshes follow each other as fast as this machine can. */
async function measureGrowth(round: Round) {
  const { page, phone } = round
  const refresh = await openTeam(round, { [TEAM_REFRESH_MS]: 0 })
  async function sample() {
    await phone.send('HeapProfiler.collectGarbage')
    const { usedSize } = await phone.send('Runtime.getHeapUsage')
    // The browser's own count includes the insides of cached pictures, which come and go.
    return { heap: usedSize, elements: await page.locator('*').count() }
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
  { name: 'Its longest task', limit: 100, run: tour('longestTaskMs') },
  { name: 'Its elements', unit: '', limit: 800, run: tour('elements') },
  {
    name: 'Script for one refresh of a team of 50, at ten times the usual pace',
    limit: 20,
    asShipped: true,
    run: refreshMs,
  },
  {
    name: 'Growth of the heap in ten minutes of them',
    unit: '%',
    limit: 10,
    asShipped: true,
    unthrottled: true,
    run: growth('heap'),
  },
  {
    name: 'Growth of the elements',
    unit: '%',
    limit: 2,
    asShipped: true,
    unthrottled: true,
    run: growth('elements'),
  },
] satisfies Bench[]
