/*
 * Times the opening of the vehicle tab until it shows the locked state. Each bench first logs in
 * and leaves an unlocked vehicle on the screen, then measures in a new tab of the same context,
 * which keeps the login and the storage. The cold start also empties the HTTP cache.
 */
import { logIn } from '../journeys/logIn'
import { vehicles } from '../sandbox/world/vehicles'
import type { Bench, Round } from './bench'

const STATE = '.user-car .state-row'

/** The rider last saw the vehicle riding, and it has been locked since: the stored copy can't stop the clock. */
async function lockSinceLastVisit({ page, sandbox }: Round): Promise<void> {
  for (const { ride } of vehicles(sandbox.world).all) ride.start(sandbox.world.now)
  await logIn(page)
  await page.locator(STATE, { hasText: '已解锁' }).waitFor()
  await page.waitForLoadState('networkidle')
  // Unloads the app before the vehicle is parked, so that no open page can pick up the new state.
  await page.goto('about:blank')
  sandbox.situation('vehicle parked')
}

export default [
  {
    name: 'Vehicle tab, cold start to live data',
    limit: 700,
    asShipped: true,
    async run(round) {
      await lockSinceLastVisit(round)
      const browser = await round.page.context().newCDPSession(round.page)
      await browser.send('Network.clearBrowserCache')
      const { load } = await round.inNewTab()
      return load('/', STATE, '已上锁')
    },
  },
  {
    name: 'Vehicle tab, warm start to live data',
    limit: 600,
    asShipped: true,
    async run(round) {
      await lockSinceLastVisit(round)
      const { load } = await round.inNewTab()
      return load('/', STATE, '已上锁')
    },
  },
] satisfies Bench[]
