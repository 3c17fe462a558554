import type { CDPSession } from '@playwright/test'
import { openPage } from '../journeys/openPage'
import { tripRecord } from '../sandbox/telematics/trips'
import { trips } from '../sandbox/world/trips'
import { vehicles } from '../sandbox/world/vehicles'
import type { Bench, Round } from './bench'

const TEAM_REFRESH_MS = 2000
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

/** The map of a team of 50, whose clock jumps from refresh to refresh. */
async function openTeam({ page, sandbox }: Round) {
  await page.clock.install()
  await openPage(page, sandbox, {
    app: 'phone',
    route: 'pages/teamRide/teamMap',
    example: { situations: ['leading a team of 50'] },
  })
  await page.locator('.member-pin').nth(48).waitFor({ state: 'attached' })
  await page.clock.pauseAt(Date.now() + 60_000)
  const browser = await page.context().newCDPSession(page)
  await browser.send('Performance.enable')

  async function refresh(times: number): Promise<void> {
    let responses = 0
    page.on('requestfinished', (request) => request.url().includes('MemberDetail') && responses++)
    while (responses < times) {
      sandbox.world.advance(TEAM_REFRESH_MS)
      await page.clock.fastForward(TEAM_REFRESH_MS)
      await page.waitForResponse(/MemberDetail/, { timeout: 1500 }).catch(() => {})
    }
  }
  return { browser, refresh }
}

async function growth(round: Round, name: string): Promise<number> {
  const { browser, refresh } = await openTeam(round)
  const sample = () => browser.send('HeapProfiler.collectGarbage').then(() => metric(browser, name))
  await refresh(30)
  const before = await sample()
  await refresh(TEN_MINUTES)
  return ((await sample()) / before - 1) * 100
}

export default [
  {
    name: 'A trip of 20,000 points, response to track and charts',
    limit: 1000,
    run: async (round) => (await openTour(round)).shownMs,
  },
  { name: 'Its longest task', limit: 200, run: async (round) => (await openTour(round)).longestTaskMs },
  { name: 'Its elements', unit: '', limit: 800, run: async (round) => (await openTour(round)).elements },
  {
    name: 'Script for one refresh of a team of 50',
    limit: 20,
    async run(round) {
      const { browser, refresh } = await openTeam(round)
      await refresh(5)
      return (await scriptMs(browser, () => refresh(10))) / 10
    },
  },
  {
    name: 'Growth of the heap in ten minutes of them',
    unit: '%',
    limit: 10,
    run: (round) => growth(round, 'JSHeapUsedSize'),
  },
  { name: 'Growth of the elements', unit: '%', limit: 2, run: (round) => growth(round, 'Nodes') },
] satisfies Bench[]
