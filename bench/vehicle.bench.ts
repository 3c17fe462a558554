import type { Bench, Round } from './bench'
import { logIn } from './logIn'

/** The vehicle with its live data. */
const LIVE = '.user-car.vehicle .gauge .lit'

async function emptyCache({ page }: Round): Promise<void> {
  await page.goto('/hybrid/html/loading/loading.html')
  await page.evaluate(() => localStorage.removeItem('look:face'))
  await page.goto('about:blank')
  const phone = await page.context().newCDPSession(page)
  await phone.send('Network.clearBrowserCache')
}

export default [
  {
    name: 'Vehicle tab, cold start to live data',
    limit: 2000,
    async run(round) {
      await logIn(round)
      await emptyCache(round)
      return round.load('/', LIVE)
    },
  },
  {
    name: 'Vehicle tab, warm start to live data',
    limit: 1000,
    async run(round) {
      await logIn(round)
      await round.load('/', LIVE)
      return round.load('/', LIVE)
    },
  },
] satisfies Bench[]
