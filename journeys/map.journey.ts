/*
 * Drives the map in a browser, from the vehicle tab to the vehicle, the rider and the way there.
 * The first test measures how far a marker lies from the middle of the canvas and polls until the
 * map has moved. The second meets a refused address lookup, and the last a rider who turns
 * location down and later grants it.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { logIn } from './logIn'
import { trusting } from './prepare'
import { snap } from './sheets/snap'

const markers = (page: Page) => ({
  vehicle: page.getByRole('img', { name: '爱车位置' }),
  rider: page.getByRole('img', { name: '您的位置' }),
})

/** Taps the vehicle's address on the vehicle tab. */
const openMap = (page: Page) => page.getByRole('button', { name: /\d号/ }).click()

/** How far a marker is from the middle of the map, in px. */
async function fromMiddle(page: Page, marker: Locator): Promise<number> {
  const [box, map] = await Promise.all([marker.boundingBox(), page.locator('canvas').first().boundingBox()])
  // A marker that isn't visible has no box. Infinity fails the comparison, so the polls below try
  // again instead of throwing.
  if (!box || !map) return Infinity
  // Distance between the two middles: a marker at x 170, 40 wide, on a map at 0, 400 wide, gives
  // 170 + 20 - 0 - 200 = -10.
  const x = box.x + box.width / 2 - map.x - map.width / 2
  const y = box.y + box.height / 2 - map.y - map.height / 2
  return Math.hypot(x, y)
}

test('the map goes from the vehicle to the rider and back', async ({ page, openPhone }) => {
  const { vehicle, rider } = markers(page)
  await openPhone('pages/home/userCar/userCar', { situations: ['vehicle parked'] })
  // The map library must not be loaded before the map is opened, so this has to come before the
  // tap.
  expect(await page.evaluate(() => 'AMap' in window)).toBe(false)
  await openMap(page)
  await expect(page.getByText(/浙江省杭州市.+号/)).toBeVisible()
  await expect.poll(() => fromMiddle(page, vehicle)).toBeLessThan(60)

  await page.getByRole('button', { name: '看我的位置' }).click()
  await expect.poll(() => fromMiddle(page, rider)).toBeLessThan(20)

  await page.getByRole('button', { name: '看爱车和我' }).click()
  await expect(vehicle).toBeInViewport()
  await expect(rider).toBeInViewport()
  await snap(page, 'vehicle and rider')

  // A plain name also matches as part of a longer one, so a 看爱车和我 button showing now would make
  // this click ambiguous.
  await page.getByRole('button', { name: '看爱车' }).click()
  await expect.poll(() => fromMiddle(page, vehicle)).toBeLessThan(60)
})

test('the way to a parked vehicle can be shown although its address was refused at first', async ({
  page,
  sandbox,
  openPhone,
}) => {
  await openPhone('pages/home/userCar/userCar', { situations: ['vehicle parked'] })
  // Set once the vehicle tab is open, so that the lookup for the map meets the refusal.
  sandbox.next({ path: '/v3/geocode/regeo', fault: 'refused' })
  await openMap(page)
  await page.getByRole('button', { name: '导航' }).click()
  await expect(page.getByText('未获取到定位信息')).toBeVisible()
  // The address turns up without another tap; the second try has to wait for it.
  await expect(page.getByText(/浙江省杭州市.+号/)).toBeVisible()
  await page.getByRole('button', { name: '导航' }).click()
  await expect(page.getByText('高德地图')).toBeVisible()
})

test.describe('a rider who refuses to be located', () => {
  test.use({ phoneState: { permissions: { ...trusting.permissions, location: 'ask' } } })

  test('learns what that costs, and can change their mind', async ({ page }) => {
    const { vehicle, rider } = markers(page)
    await logIn(page)
    await page.getByRole('button', { name: '不允许' }).click()
    await openMap(page)
    await expect(page.getByText('定位未开启')).toBeVisible()
    await expect(vehicle).toBeVisible()

    await page.getByRole('button', { name: '去开启' }).click()
    // Without exact, 允许 would match 不允许 as well.
    await page.getByRole('button', { name: '允许', exact: true }).click()
    await expect(page.getByText('定位未开启')).toBeHidden()
    await expect(rider).toBeVisible()
  })
})
