/*
 * Tries picture uploads through refusals, a cut connection and an outage, and checks their order
 * and that a photo loses its location. Files are built in memory and handed to the browser's file
 * chooser; the wait for it is set up before the tap that opens it, or the event could be missed.
 * In the gallery, the .paths text lists the stored pictures in order.
 */
import { openCommunityGallery } from './communityGallery'
import { expect, test } from './fixtures'
import { atRest } from './rest'

const PICTURE = '/agapi/common/uploadPicture'
const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==',
  'base64',
)
const picture = (name: string) => ({ name, mimeType: 'image/png', buffer: pixel })

test('pictures are stored past a refusal and a lost connection, and can be put in order', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/none\.svg/, /uploadPicture/)
  const community = await openCommunityGallery(page)
  const grid = community.locator('.upload-images.rows')
  const paths = community.locator('.paths')
  const add = async (names: string[], to = grid) => {
    await to.getByRole('button', { name: '添加图片' }).tap()
    const chooser = page.waitForEvent('filechooser')
    await community.getByRole('button', { name: '从相册选择' }).tap()
    await (await chooser).setFiles(names.map(picture))
  }

  // The fault hits one request: first.png is refused and dropped, second.png goes through and ends
  // the list.
  sandbox.next({ path: PICTURE, fault: 'refused' })
  await add(['first.png', 'second.png'])
  await expect(community.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await expect(paths).toHaveText(/forest\.svg、second\.png$/)

  // Unlike a refused picture, one whose connection was cut stays in the grid and can be sent
  // again.
  sandbox.next({ path: PICTURE, fault: 'cut' })
  await add(['third.png'])
  await expect(community.getByText('网络链接错误')).toBeVisible()
  await grid.getByRole('button', { name: '重新上传' }).tap()
  await expect(paths).toHaveText(/second\.png、third\.png$/)

  // third.png was added last and is number 6, so dropping it on number 1 must put it at the head
  // of the list.
  await grid.getByRole('button', { name: '图片 6' }).dragTo(grid.getByRole('button', { name: '图片 1' }))
  await expect(paths).toHaveText(/^third\.png、/)

  // The strip has room for four.
  const strip = community.locator('.upload-images:not(.rows)').first()
  sandbox.next({ path: PICTURE, fault: 'cut' })
  await add(['1.png', '2.png', '3.png', '4.png', '5.png'], strip)
  await expect(strip.getByRole('button', { name: '图片 4' })).toBeAttached()
  await expect(strip.getByRole('button', { name: '重新上传' })).toBeInViewport()
})

test('a photo is uploaded without the place where it was taken', async ({ page, expectedErrors }) => {
  expectedErrors.push(/none\.svg/)
  const community = await openCommunityGallery(page)
  const jpeg = await page.screenshot({ type: 'jpeg', clip: { x: 0, y: 0, width: 40, height: 20 } })
  const xmp = Buffer.from('http://ns.adobe.com/xap/1.0/\0<x:xmpmeta exif:GPSLatitude="30,15.5N"/>')
  // A JPEG segment: its marker, then a two-byte length that counts itself but not the marker, here
  // 69 + 2 = 71. The high byte is fixed at 0, so xmp may have at most 253 bytes.
  const segment = Buffer.from([0xff, 0xe1, 0, xmp.length + 2, ...xmp])
  // The first two bytes mark the start of a JPEG and must stay in front, so the segment goes in
  // right after them.
  const buffer = Buffer.concat([jpeg.subarray(0, 2), segment, jpeg.subarray(2)])

  await community.locator('.upload-images.rows').getByRole('button', { name: '添加图片' }).tap()
  const chooser = page.waitForEvent('filechooser')
  await community.getByRole('button', { name: '从相册选择' }).tap()
  const response = page.waitForResponse(`**${PICTURE}*`)
  await (await chooser).setFiles({ name: 'home.jpg', mimeType: 'image/jpeg', buffer })

  const { data } = await (await response).json()
  const stored = await page.request.get(data.path)
  expect(stored.headers()['content-type']).toBe('image/jpeg')
  expect(await stored.text()).not.toContain('GPSLatitude')
})

test('a photo that is picked while the network drops waits for another try', async ({
  page,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_INTERNET_DISCONNECTED/)
  await openCommunity('packageB/evaluate/add')
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '添加图片' }).tap()
  const picker = await chooser
  // Lets the page finish its own requests, so that the upload is what the outage hits.
  await atRest(page)
  await page.context().setOffline(true)
  await picker.setFiles(picture('gloves.png'))
  const retry = page.getByRole('button', { name: '重新上传' })
  await expect(retry).toBeVisible()

  await page.context().setOffline(false)
  await retry.tap()
  await expect(page.getByRole('button', { name: '图片 1' })).toBeVisible()
})
