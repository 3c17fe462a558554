/*
 * Checks that the lock shows the same state everywhere: on the vehicle tab, in the home screen's
 * widget and in the simulated vehicle. The tests lock and unlock by slide, long press, key or
 * widget link, some of them with Bluetooth, the back-end or the paid service missing. Situations
 * and phone state are set before login where the first view depends on them.
 */
import type { Page } from '@playwright/test'
import { riders } from '../sandbox/world/riders'
import { vehicles } from '../sandbox/world/vehicles'
import { expect, test } from './fixtures'
import { logIn } from './logIn'
import { trusting } from './prepare'
import { pressKnob, slideToUnlock } from './steps'

const keyIsLinked = (page: Page) => expect(page.getByRole('img', { name: '蓝牙钥匙已连接' })).toBeVisible()

/**
 * Waits until the vehicle's heading is hidden before it goes back, or the tab might not have been
 * left at all.
 */
async function leaveTabAndReturn(page: Page): Promise<void> {
  await page.getByRole('button', { name: '我的' }).tap()
  await expect(page.getByRole('heading', { name: '追风 500' })).toBeHidden()
  await page.getByRole('button', { name: '爱车', exact: true }).tap()
}

/** The latest data sent to the home screen's widget. */
const widgetLocked = (page: Page) =>
  page.evaluate(() => {
    // The entry is JSON with a second JSON text inside, hence the two parses. Without an entry the
    // second parse throws, so missing data can't be taken for an unlocked vehicle.
    const { snapshot } = JSON.parse(localStorage.getItem('preferences:lfmc_car_widget') ?? '{}')
    return JSON.parse(snapshot).locked
  })

test('the slide powers the vehicle on, and everybody knows', async ({ page, sandbox }) => {
  sandbox.situation('vehicle parked')
  // This is the world's own object, so the poll below sees what has reached the vehicle, not just
  // what the page claims.
  const [vehicle] = vehicles(sandbox.world).of(riders(sandbox.world).all[0]!)
  await logIn(page)
  await expect(page.getByRole('heading', { name: '追风 500' })).toBeVisible()
  await expect(page.getByText('已上锁')).toBeVisible()
  await keyIsLinked(page)

  await slideToUnlock(page)
  await expect(page.getByText('解锁成功')).toBeVisible()
  await expect(page.getByText('已解锁')).toBeVisible()
  await expect.poll(() => vehicle?.ride.moving).toBe(true)
  await expect.poll(() => widgetLocked(page)).toBe(false)

  const position = page.getByRole('button', { name: /\d号/ })
  const before = await position.innerText()
  sandbox.world.advance(120_000)
  // The text before was read with innerText, so it is compared in the same way: textContent could
  // differ in white space alone and let the test pass.
  await expect(position).not.toHaveText(before, { useInnerText: true })
})

test('the ride report’s entry keeps off the lock, wherever it is dragged', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 })
  await logIn(page)
  await keyIsLinked(page)
  const entry = page.getByRole('button', { name: '骑行报告', exact: true })
  const knob = page.getByRole('button', { name: '长按锁车' })
  await entry.hover()
  await page.mouse.down()
  // While it is dragged, the entry lies under the pointer and covers the knob. Without force,
  // Playwright would wait for the knob to be free.
  await knob.hover({ force: true })
  await page.mouse.up()

  // Scrolling moves the knob after the entry has been dropped, so the entry must keep clear of it
  // in the new place too.
  await knob.evaluate((element) => element.closest('.scroller')?.scrollBy(0, 70))
  // The press goes to a point on the screen, so an entry lying there would catch it. The button is
  // held down, as locking takes a long press.
  await pressKnob(page, '长按锁车')
  await expect(page.getByText('锁车成功')).toBeVisible()
})

test('a widget’s link that starts the app locks the vehicle once', async ({ page, phone }) => {
  await logIn(page)
  await expect(page.getByText('已解锁')).toBeVisible()
  const changes: string[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/sandbox/vehicle')) changes.push(request.postData() ?? '')
  })

  // The link is left for the next start, which the reload brings about.
  await phone(({ state }) => (state.nextLink = 'lfmc://widget?action=toggleLock'))
  await page.reload()
  await expect(page.getByText('锁车成功')).toBeVisible()
  await expect(page.getByText('已上锁')).toBeVisible()

  // Neither a return to the tab nor another start may follow the link again: the list of changes
  // must still hold a single lock.
  await leaveTabAndReturn(page)
  await page.reload()
  await keyIsLinked(page)
  await expect(page.getByText('已上锁')).toBeVisible()
  expect(changes).toEqual([expect.stringContaining('"isLocked":true')])
})

test.describe('out of the vehicle’s reach', () => {
  // The bluetooth object replaces the one in the trusting state as a whole; the other fields are
  // kept.
  test.use({ phoneState: { ...trusting, bluetooth: { isVehicleNear: false } } })

  test('the slide says what to do, and the vehicle stays locked', async ({ page, sandbox }) => {
    sandbox.situation('vehicle parked')
    await logIn(page)
    await expect(page.getByText('已上锁')).toBeVisible()
    await slideToUnlock(page)
    await expect(page.getByText('请靠近车辆并打开手机蓝牙')).toBeVisible()
    await page.getByRole('button', { name: '好的' }).tap()
    await expect(page.getByText('右滑开机')).toBeVisible()
  })

  test('each tap on the widget says so, also while the last answer is still open', async ({
    page,
    phone,
  }) => {
    await logIn(page)
    await phone(({ state }) => (state.bluetooth.isOn = false))
    for (const turn of ['first', 'second']) {
      await phone(({ openLink }) => openLink('lfmc://widget?action=toggleLock'))
      // Each answer is marked once it has been seen, and the locator skips marked ones. The second
      // round therefore waits for a new dialog and can't be content with the one still open.
      const answer = page.locator('[role=dialog]:not([data-turn])', { hasText: '请靠近车辆并打开手机蓝牙' })
      await answer.evaluate((element, turn) => (element.dataset.turn = turn), turn)
    }
    await expect(page.locator('[data-turn=second]')).toBeVisible()
    await expect(page.locator('[data-turn=first]')).toBeHidden()
  })
})

test.describe('without the back-end', () => {
  test.use({ expectedErrors: [/Failed to load resource|http reqeust error/] })

  test('a lock made offline holds, and the back-end catches up', async ({ page, sandbox }) => {
    const [vehicle] = vehicles(sandbox.world).of(riders(sandbox.world).all[0]!)
    await logIn(page)
    await keyIsLinked(page)
    // The line is cut only when the key is linked, so the lock can still go to the vehicle by
    // Bluetooth.
    await page.route('**/{openApi,sandbox}/**', (route) => route.abort())
    await page.getByRole('button', { name: '长按锁车' }).press('Enter')
    await expect(page.getByText('已上锁')).toBeVisible()

    await leaveTabAndReturn(page)
    await expect(page.getByText('连不上爱车')).toBeVisible({ timeout: 15_000 })
    await expect(page.getByText('已上锁')).toBeVisible()
    // The widget must keep the offline lock as well, and not fall back to the last state from the
    // back-end.
    expect(await widgetLocked(page)).toBe(true)

    await page.unrouteAll()
    // Nobody touches the page after the line is back, so the app has to deliver the lock by
    // itself.
    await expect.poll(() => vehicle?.ride.moving).toBe(false)
  })

  test('what failed to load shows as unknown, and arrives by itself', async ({ page }) => {
    const [list, live] = ['**/getCarsByAppUser*', '**/getRecentlyDataByVins*']
    // Both requests fail at first and are released one by one, which gives three stages: no
    // vehicle, a vehicle in an unknown state, and the full view.
    for (const path of [list, live]) await page.route(path, (route) => route.fulfill({ status: 503 }))
    await logIn(page)
    await expect(page.getByRole('button', { name: '加载失败，重试' })).toBeVisible()
    await expect(page.getByText(/演示/)).toBeHidden()

    await page.unroute(list)
    await keyIsLinked(page)
    await expect(page.getByText('暂时连不上爱车')).toBeVisible()
    await expect(page.getByText('状态未知')).toBeVisible()
    // An unknown charge must not appear as a number.
    await expect(page.getByText('%')).toBeHidden()

    await page.unroute(live)
    await expect(page.getByText('已解锁')).toBeVisible()
  })
})

test('with an expired service the slide sleeps, and offers the renewal', async ({ page, openPhone }) => {
  await openPhone('pages/home/userCar/userCar', { situations: ['service expired'] })
  const renewal = page.getByRole('button', { name: '立即续费' })
  await page.getByText('右滑开机').tap()
  await expect(renewal).toBeVisible()
  await page.getByRole('button', { name: '暂不续费' }).tap()
  await expect(renewal).toBeHidden()
  // Declining once doesn't silence the offer: the slide brings it back, just as the tap did.
  await slideToUnlock(page)
  await expect(renewal).toBeVisible()
})
