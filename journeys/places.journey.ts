/*
 * Picks a place in the map's frame: a message that the page posts to itself must leave the button
 * disabled, while a tap on the canvas yields an address to confirm.
 */
import { expect, test } from './fixtures'

test('a member picks a place on the map, and no other window can pick one for them', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('choose-location')
  const confirm = page.getByRole('button', { name: '确定' })
  const map = page.frameLocator('iframe').locator('canvas').last()
  await expect(map).toBeVisible()

  await page.evaluate(() => postMessage({ place: { latitude: 1, longitude: 1 } }))
  await expect(confirm).toBeDisabled()

  await map.tap()
  await expect(page.getByText(/杭州市/)).toBeVisible()
  await confirm.tap()
  await expect(page.locator('iframe')).toHaveCount(0)
})
