import { setTimeout as wait } from 'node:timers/promises'
import type { Locator } from '@playwright/test'
import { knownCamera } from '../sandbox/telematics/dashcam'
import { type Bench, type Round, SLOWDOWN } from './bench'

const RECORDINGS = 500
const FRAMES = 300
/** Three screens a second, as a thumb flicks. */
const STEP_PX = 40
/** The app starts its background services in this time; no rider is at the recordings so soon. */
const LAUNCH_MS = 3000
const SCROLL_PAUSE_MS = 100
const PATIENCE = { timeout: 60_000 }

/** Opens the camera's recordings and returns what scrolls there. The opening and `prepare` aren't measured, so they run at full speed. */
async function openRecordings(
  { page, sandbox, phone, load }: Round,
  prepare: (list: Locator) => Promise<void>,
): Promise<Locator> {
  const session = JSON.stringify({ data: knownCamera({ origin: sandbox.url }).lf_dvr_session })
  await page.addInitScript((text) => localStorage.setItem('phone:lf_dvr_session', text), session)
  // The camera sets the pace of its own Wi-Fi. The browser's throttling would report every 1,500 bytes to the page and
  // to this script, and a page that calls on the browser meanwhile waits behind those reports, at times for seconds.
  await phone.send('Network.disable')
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await load('/#/pages/dvr/deviceFiles', '.recording-cell')

  const list = page.locator('.paged-list')
  await Promise.all([prepare(list), wait(LAUNCH_MS)])
  await phone.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  return list
}

/** Leaves the list at its end, with every row and thumbnail loaded. */
async function loadAll(list: Locator, thumbnails: Set<string>): Promise<void> {
  while (thumbnails.size < RECORDINGS) {
    await list.evaluate((area) => area.scrollTo(0, area.scrollHeight))
    await wait(SCROLL_PAUSE_MS)
  }
  await list.page().waitForFunction(() => !document.querySelector('.cover:not(:has(img))'))
}

export default [
  {
    name: 'The 95th of 100 frames while 500 recordings with thumbnails scroll',
    limit: 33,
    asShipped: true,
    async run(round) {
      round.sandbox.situation('dash cam with 500 recordings')
      const thumbnails = new Set<string>()
      round.page.on(
        'response',
        (response) => response.url().includes('/thumb/') && thumbnails.add(response.url()),
      )
      const list = await openRecordings(round, (list) => loadAll(list, thumbnails))
      const durations = await list.evaluate(
        async (area, { frames, stepPx }) => {
          const times = [await new Promise(requestAnimationFrame)]
          while (times.length <= frames) {
            area.scrollTop -= stepPx
            times.push(await new Promise(requestAnimationFrame))
          }
          return times.slice(1).map((time, index) => time - (times[index] ?? time))
        },
        { frames: FRAMES, stepPx: STEP_PX },
      )
      return durations.sort((one, other) => one - other)[FRAMES * 0.95] ?? NaN
    },
  },
  {
    name: 'The longest task while a recording of 100 MB downloads (0: none over 50 ms)',
    limit: 100,
    asShipped: true,
    async run(round) {
      const { page, sandbox } = round
      sandbox.situation('dash cam sends 100 MB files')
      await openRecordings(round, async () => {
        await page.getByRole('button', { name: '管理' }).click()
        await page.getByRole('checkbox').first().click()
      })
      const tasks = await page.evaluateHandle(() => {
        const durations = [0]
        new PerformanceObserver((entries) => {
          durations.push(...entries.getEntries().map(({ duration }) => duration))
        }).observe({ type: 'longtask' })
        return durations
      })
      await page.getByRole('button', { name: '下载' }).click()
      await page.getByText('已下载').waitFor(PATIENCE)
      return Math.max(...(await tasks.jsonValue()))
    },
  },
] satisfies Bench[]
