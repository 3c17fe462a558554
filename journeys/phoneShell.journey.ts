/*
 * Drives the page stack of the phone shell in a browser: pages that open and close, the history
 * behind them, taps during a slide, overlays, reloads, a frame and code that can't be fetched.
 * Most tests start at the demo page behind DEMO and read its number in the stack through shows,
 * which looks at the uncovered page alone. Both helpers also take a FrameLocator, so the same
 * check works for a shell inside an iframe. Apart from the helpers, the tests share nothing and
 * can run in any order.
 */
import type { FrameLocator, Page } from '@playwright/test'
import { expect, test } from './fixtures'

const DEMO = '/#/gallery/stack'

/** The top page. Covered pages stay in the document, but are hidden and inert. */
const top = (place: Page | FrameLocator) => place.locator('[data-page]:not([inert], [aria-hidden])')
/**
 * The value is matched as a part of the cell's text and retried until it fits. The stacks here
 * stay below ten pages, so '1' can't be mistaken for '10'.
 */
const shows = (place: Page | FrameLocator, title: string, value: string) =>
  expect(top(place).locator('.app-cell', { hasText: title })).toContainText(value)

test('tabs keep their place, and a page opened by address stands alone', async ({ page }) => {
  await page.goto('/')
  // While tabs switch, both pages' bars are in the document.
  const service = page.getByRole('button', { name: '服务', exact: true }).last()
  await service.tap()
  await expect(service).toHaveAttribute('aria-current', 'page')
  await expect(page).toHaveURL(/#\/pages\/home\/servePage\/servePage$/)

  // Nothing but the hash changes, so the document isn't loaded anew. The chosen tab lives on below
  // the demo page, and goBack can return to it.
  await page.goto(DEMO)
  await shows(page, '这是第几页', '1')
  await expect(page.getByRole('button', { name: '返回' })).toBeVisible()
  await page.goBack()
  await expect(service).toHaveAttribute('aria-current', 'page')

  await page.goto('/#/')
  await expect(page).toHaveURL(/#\/pages\/home\/userCar\/userCar$/)
})

test('a page and its opener talk; the one below keeps its state', async ({ page }) => {
  await page.goto(DEMO)
  await page.getByRole('textbox').fill('雨天慢行')
  await page.getByRole('button', { name: '打开下一页' }).tap()
  await shows(page, '上一页说', '雨天慢行')

  // The opener has a textbox too and stays in the document, hence the search within the top page.
  await top(page).getByRole('textbox').fill('收到')
  await top(page).getByRole('button', { name: '回答并关闭' }).tap()
  await shows(page, '下一页答', '收到')
  // The text typed before the next page opened is still there, so the opener was covered and not
  // built anew.
  await expect(top(page).getByRole('textbox')).toHaveValue('雨天慢行')
})

test('a double tap opens one page, although the first still slides in', async ({ page }) => {
  await page.goto(DEMO)
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  // Measured once, before anything moves. Tapping by coordinates skips Playwright's wait for a
  // stable element, which would otherwise hold the later taps back until the slide is over.
  const place = await page.getByRole('button', { name: '打开下一页' }).boundingBox()
  const tap = () => page.touchscreen.tap((place?.x ?? 0) + 20, (place?.y ?? 0) + 20)
  const browser = await page.context().newCDPSession(page)
  // Rate 0 freezes the slide at its first frame, so the second tap meets a moving page however
  // slow the machine is. It has to be set before the first tap.
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0 })

  await tap()
  await expect(top(page)).toHaveClass(/moving/)
  await tap()
  // Almost in place, it has the same button under the finger.
  await top(page).evaluate((frame) => frame.getAnimations().forEach((slide) => (slide.currentTime = 270)))
  await tap()
  // The slide must run again, or the page would never come to rest.
  await browser.send('Animation.setPlaybackRate', { playbackRate: 1 })
  await expect(top(page)).toHaveClass(/resting/)
  // Three taps went to the same spot; had a later one counted as well, the number would be 3 or 4.
  await shows(page, '这是第几页', '2')
})

for (const reducedMotion of ['no-preference', 'reduce'] as const) {
  test(`a double tap opens a sheet, and doesn’t close it again, with motion: ${reducedMotion}`, async ({
    page,
  }) => {
    await page.goto('/#/gallery/index')
    const opener = page.getByRole('button', { name: '选择', exact: true })
    await opener.scrollIntoViewIfNeeded()
    const place = await opener.boundingBox()
    const tap = () => page.touchscreen.tap((place?.x ?? 0) + 20, (place?.y ?? 0) + 20)
    await page.emulateMedia({ reducedMotion })
    // However late the second tap comes on a busy machine, the sheet must still be opening.
    await page.evaluate(() => document.documentElement.style.setProperty('--van-duration-base', '60s'))

    await tap()
    // Once the overlay is in the document, the sheet has begun to open, and the second tap falls
    // on the opening sheet and not on the bare button.
    await expect(page.locator('.van-overlay')).toBeAttached()
    await tap()
    const browser = await page.context().newCDPSession(page)
    // Rate 1000 turns the 60 s set above into 60 ms, for the opening and also for the closing by
    // 取消. Set before the second tap, it would let the sheet arrive too early.
    await browser.send('Animation.setPlaybackRate', { playbackRate: 1000 })
    const sheet = page.getByRole('dialog')
    await expect(sheet).toBeInViewport()
    await sheet.getByRole('button', { name: '取消' }).tap()
    await expect(sheet).toBeHidden()
  })
}

test('a double tap opens a picture, and doesn’t close it again', async ({ page }) => {
  // Installed before the page loads, so that the page's timers run on this clock and can be moved
  // on later.
  await page.clock.install()
  await page.goto('/#/gallery/index')
  const opener = page.getByRole('button', { name: '图片', exact: true })
  await opener.scrollIntoViewIfNeeded()
  const place = await opener.boundingBox()
  const tap = () => page.touchscreen.tap((place?.x ?? 0) + 20, (place?.y ?? 0) + 20)
  await page.evaluate(() => document.documentElement.style.setProperty('--van-duration-base', '60s'))

  await tap()
  const viewer = page.locator('.van-image-preview')
  await expect(viewer).toHaveClass(/enter-active/)
  await tap()
  // The viewer waits whether another tap follows before it closes.
  await page.clock.fastForward(1000)
  // A close would have replaced the entering class, so finding it after the skipped second means
  // that the second tap was ignored.
  await expect(viewer).toHaveClass(/enter-active/)
})

test('an overlay refuses the browser’s back until it is answered', async ({ page }) => {
  await page.goto(DEMO)
  await page.getByRole('button', { name: '打开下一页' }).tap()
  await shows(page, '这是第几页', '2')
  await top(page).getByRole('button', { name: '打开浮层' }).tap()

  const question = page.getByRole('dialog', { name: '骑行前检查' })
  await expect(question).toBeVisible()
  await page.goBack()
  await expect(question).toBeVisible()
  await question.getByRole('button').tap()
  await expect(page.getByText('出发！')).toBeVisible()

  // The refused back must not have closed the page under the overlay either. The next back, with
  // the overlay gone, closes it as usual.
  await shows(page, '这是第几页', '2')
  await page.goBack()
  await shows(page, '这是第几页', '1')
})

test('a reload keeps the top page; the browser’s back still leads to the one below', async ({ page }) => {
  // The query marks the lower page's address. The page opened from it has none, so the two history
  // entries can be told apart after the reload.
  await page.goto(`${DEMO}?from=home`)
  await page.getByRole('button', { name: '打开下一页' }).tap()
  await shows(page, '这是第几页', '2')
  await page.reload()
  // The reloaded page is the first of a new stack and counts from 1 again, although the browser's
  // history still holds the entry below.
  await shows(page, '这是第几页', '1')
  await expect(page).toHaveURL(/stack$/)
  await page.goBack()
  await expect(page).toHaveURL(/stack\?from=home$/)
})

test('two presses of back close two pages, also when the phone is too busy to take the first one at once', async ({
  page,
}) => {
  await page.goto(DEMO)
  for (const place of ['2', '3', '4']) {
    await top(page).getByRole('button', { name: '打开下一页' }).tap()
    await shows(page, '这是第几页', place)
  }
  // Both calls run in one script, so the second is made before the page can react to the first.
  // From page 4, two steps lead to 2.
  await page.evaluate(() => {
    history.back()
    history.back()
  })
  await shows(page, '这是第几页', '2')
  // One more step has to give 1, which shows that history and stack still agree after the double
  // step.
  await page.goBack()
  await shows(page, '这是第几页', '1')
})

test('going back from a slow page frees the one below', async ({ page, sandbox, openPhone }) => {
  await openPhone('pages/home/userPage/userPage')
  sandbox.next({
    path: '/openApi/systemVersion/queryAppLatestSystemVersion',
    fault: 'late',
    ms: 30_000,
    times: 2,
  })
  await page.getByRole('button', { name: '系统设置' }).tap()
  await page.getByRole('button', { name: /^APP版本号/ }).tap()
  await expect(page.getByRole('progressbar', { name: '加载中...' })).toBeVisible()
  await page.goBack()
  // The late answer takes 30 s and this tap may wait 5 s, so it succeeds only if the page below is
  // usable without that answer.
  await page.getByRole('button', { name: '消息中心' }).tap({ timeout: 5000 })
  await expect(page).toHaveURL(/messageCenter$/)
})

test('in a frame, pages leave the history to the document around them', async ({ page }) => {
  await page.goto('/')
  await page.goto(DEMO)
  await page.evaluate(() => {
    const frame = document.createElement('iframe')
    frame.src = location.href
    frame.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%'
    document.body.replaceChildren(frame)
  })
  const inner = page.frameLocator('iframe')
  const next = inner.getByRole('button', { name: '打开下一页' })
  await next.waitFor()
  // Taken after the frame has loaded, so that its own loading can't change the number. Entries
  // made inside a frame count in the outer history.length, which is why equality proves that the
  // inner page added none.
  const length = await page.evaluate(() => history.length)
  await next.tap()
  await shows(inner, '这是第几页', '2')
  expect(await page.evaluate(() => history.length)).toBe(length)
})

test('a page whose code can’t be fetched is tried again', async ({ page, expectedErrors }) => {
  expectedErrors.push(/Failed to load resource|dynamically imported/)
  await page.route('**/StackDemoPage*.js', (route) => route.abort())
  await page.goto(DEMO)
  const again = page.getByRole('button', { name: '重试' })
  await expect(again).toBeVisible()

  // After a new release, only a reload can help.
  await page.route('**/?t=*', (route) => route.fulfill({ body: '<script src="newer.js"></script>' }), {
    times: 1,
  })
  // The wait for the load starts together with the tap, or a quick reload could be over before
  // anyone listens. The answer naming another script is given once, and the code stays blocked, so
  // the button comes back.
  await Promise.all([page.waitForEvent('load'), again.tap()])
  await expect(again).toBeVisible()

  await page.unroute('**/StackDemoPage*.js')
  await again.tap()
  await shows(page, '这是第几页', '1')
})

test.describe('on an English phone in dark mode', () => {
  test.use({ locale: 'en-US', colorScheme: 'dark' })

  test('the shell is English and dark', async ({ page }) => {
    await page.goto('/')
    await expect(page.getByRole('button', { name: 'My ride' })).toBeVisible()
    await expect(page.getByRole('navigation')).toHaveCSS('background-color', 'rgb(21, 26, 43)')
  })
})
