import { riders } from '../sandbox/world/riders'
import type { Round } from './bench'

/** The rider is logged in; the phone has nothing else of the app's. */
export async function logIn({ page, sandbox }: Round): Promise<void> {
  const known = riders(sandbox.world)
  const [rider] = known.all
  if (!rider) throw new Error('There is no rider.')
  const data = { user: rider, token: known.openSession(rider) }
  sandbox.next({ path: '/openApi/documentsApi/getCatalogTree', body: { code: 200, data } })
  await page.goto('/#/gallery/index')
  await page.waitForFunction(() => localStorage.getItem('protected:user'))
  await page.goto('about:blank')
}
