/*
 * Tries out lists, swipes, the picture cropper and the document viewer, mostly on gallery pages
 * that show one part by itself. Gestures are sent as raw mouse, wheel or touch input at fixed
 * points, because the tests are about how the page takes them. Positions are then measured from
 * bounding boxes, with polling wherever a layout has to settle first.
 */
import { expect, test } from './fixtures'
import { button, expectPage, swipe } from './steps'

test('a long list draws what is near the screen and asks for a failed page again', async ({ page }) => {
  await page.goto('/#/gallery/tabs')
  // The number has to follow "min" directly and end the text: ride(1) matches "min 1", but neither
  // "min 11" nor "min 41".
  const ride = (number: number) => page.locator('.ride', { hasText: new RegExp(`min\\s*${number}$`) })
  await expect(ride(1)).toBeVisible()

  const again = page.getByRole('button', { name: '加载失败，点此重试' })
  // Keeps turning the wheel, with a short look after each turn, until the list reaches the page
  // that fails.
  await expect(async () => {
    await page.mouse.move(180, 500)
    await page.mouse.wheel(0, 2000)
    await expect(again).toBeVisible({ timeout: 200 })
  }).toPass()
  // Rows far from the screen leave the document, so the first ride is gone and not merely out of
  // view.
  await expect(ride(1)).toHaveCount(0)
  await again.tap()
  // Attached is enough, as the new rows may lie below the screen's edge.
  await expect(ride(41)).toBeAttached()
})

test('a list that has just been scrolled takes a tap', async ({ page, openPhone }) => {
  await openPhone('pages/home/servePage/helpDocList')
  await button(page, '手机钥匙怎么用').waitFor()
  await swipe(page, [180, 600], [180, 400])
  // Taps a point, not a locator, because a locator's tap would first wait until the row stands
  // still and so hide a tap that the scrolling list swallows.
  await page.touchscreen.tap(180, 370)
  await expectPage(page, 'pages/home/servePage/helpDoc')
})

test('a swipe across a list turns to the next tab', async ({ page, context }) => {
  await page.goto('/#/gallery/tabs')
  await expect(page.locator('.ride').first()).toBeVisible()

  const screen = await context.newCDPSession(page)
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 320, y: 400 }] })
  // Thirteen moves take the finger from 300 to 60 at the same height, so it stays one sideways
  // swipe.
  for (let x = 300; x > 40; x -= 20) {
    await screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y: 400 }] })
  }
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect(page.getByRole('tab').nth(1)).toHaveAttribute('aria-selected', 'true')
})

test('a picture is cut to the chosen shape, from its middle also with reduced motion', async ({
  page,
  expectedErrors,
}) => {
  expectedErrors.push(/Failed to load resource/)
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.goto('/#/gallery/crop')
  const sample = page.locator('.crop-sample')
  async function pick(): Promise<void> {
    // The wait for the file chooser starts before the tap that opens it, otherwise the event could
    // be missed.
    const album = page.waitForEvent('filechooser')
    await sample.getByRole('button', { name: '方形' }).tap()
    await (await album).setFiles('public/static/img/carModel.png')
  }

  // Whoever can't load the cropper can leave it, and the next try starts afresh.
  await page.route('**/CropView*.js', (route) => route.abort())
  await pick()
  await expect(page.getByRole('button', { name: '重试' })).toBeVisible()
  await page.getByRole('button', { name: '关闭' }).tap()
  await page.unroute('**/CropView*.js')
  await pick()

  // Twice the distance between the middles of box and screen. At a width of 375, a box at 40 that
  // is 295 wide gives 80 + 295 - 375 = 0. A box that isn't there yet counts as off by the whole
  // width, so the poll goes on.
  const offCentre = ({ x, width }: { x: number; width: number }) =>
    Math.abs(2 * x + width - (page.viewportSize()?.width ?? 0))
  await expect
    .poll(async () =>
      offCentre((await page.locator('cropper-selection').boundingBox()) ?? { x: 0, width: 0 }),
    )
    .toBeLessThan(3)
  await page.getByRole('button', { name: '完 成' }).tap()
  const cut = sample.locator('img')
  await expect(cut).toBeVisible()
  // Natural sizes are those of the cut picture itself, whatever shape the page displays it in.
  await expect
    .poll(() => cut.evaluate((picture: HTMLImageElement) => picture.naturalWidth - picture.naturalHeight))
    .toBe(0)
})

test('any part of a very flat picture can be cut out', async ({ page }) => {
  await page.goto('/#/gallery/crop')
  // A strip of the screen serves as the picture, nine times as wide as it is high.
  const buffer = await page.screenshot({ clip: { x: 0, y: 0, width: 360, height: 40 } })
  const album = page.waitForEvent('filechooser')
  await page.locator('.crop-sample').getByRole('button', { name: '方形' }).tap()
  await (await album).setFiles({ name: 'panorama.png', mimeType: 'image/png', buffer })

  const box = page.locator('cropper-selection')
  const middle = async () => {
    const { x, y, width, height } = (await box.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
    return { x: x + width / 2, y: y + height / 2 }
  }
  // Without a box the middle counts as 0, so this waits until the selection has been laid out.
  await expect.poll(async () => (await middle()).x).toBeGreaterThan(180)
  const { x, y } = await middle()
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.mouse.move(x + 60, y, { steps: 5 })
  await page.mouse.up()
  // With a precision of 0 the middle may be less than half a pixel off the 60 that the mouse
  // moved.
  expect((await middle()).x).toBeCloseTo(x + 60, 0)
})

test('a phone that is turned while a picture is cut keeps the buttons in reach, and the box in its place', async ({
  page,
}) => {
  await page.goto('/#/gallery/crop')
  const album = page.waitForEvent('filechooser')
  await page.locator('.crop-sample').getByRole('button', { name: '方形' }).tap()
  await (await album).setFiles('public/static/img/carModel.png')

  const boxOn = async (part: string) =>
    (await page.locator(part).boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  /** Where the box lies, and how large it is, in parts of the picture. */
  const share = async () => {
    const [box, picture] = [await boxOn('cropper-selection'), await boxOn('cropper-image')]
    // With the picture at 20 and 320 wide, a box at 84 that is 192 wide gives 0.2 and 0.6. Shares
    // stay the same when the picture changes its size, and rounding to tenths forgives stray
    // pixels.
    return [(box.x - picture.x) / picture.width, box.width / picture.width].map((part) => part.toFixed(1))
  }
  await expect.poll(async () => (await boxOn('cropper-selection')).width).toBeGreaterThan(100)
  const [x, y] = [187, (await boxOn('cropper-selection')).y + 60]
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.mouse.move(x - 60, y, { steps: 5 })
  await page.mouse.up()
  const before = await share()

  await page.setViewportSize({ width: 812, height: 375 })
  // Turned, the screen is just 375 high, and the button must be in view as a whole.
  await expect(page.getByRole('button', { name: '完 成' })).toBeInViewport({ ratio: 1 })
  await expect.poll(share).toEqual(before)
  await page.getByRole('button', { name: '完 成' }).tap()
  await expect(page.locator('.crop-sample img')).toBeVisible()
})

test('a document opens in the app and tells which page is read', async ({ page }) => {
  await page.goto('/#/gallery/file?file=/sandbox/files/manual.pdf')
  await expect(page.getByText('1 / 5')).toBeVisible()
  await page.mouse.move(180, 400)
  await page.mouse.wheel(0, 900)
  await expect(page.getByText('3 / 5')).toBeVisible()

  // Only the part after # changes, so the app isn't loaded afresh and has to replace the open
  // document itself.
  await page.goto('/#/gallery/file?file=/sandbox/pictures/motorcycle-red.svg')
  await expect(page.getByText('这个文件无法在这里显示')).toBeVisible()
})
