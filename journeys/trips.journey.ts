/*
 * Plays a rider who looks up, shares and deletes trips, reads the yearly report, rides in a team
 * and follows races. The tests open a page by its route, then steer it from two sides: through the
 * page itself and through the simulated world behind it, whose trips, clock and next answers they
 * change. A fault, a route or a held request has to be in place before the tap that sends the
 * request, and a listener before the event it counts.
 */
import type { Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'
import { latestTrip } from '../sandbox/telematics/trips'
import { trips } from '../sandbox/world/trips'
import { vehicles } from '../sandbox/world/vehicles'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { hold, swipe } from './steps'

/** Early in a month there may be no trip yet, so the phone's clock is set to the month before. */
const setMonthBefore = (page: Page, { world }: Sandbox) =>
  page.clock.setSystemTime(new Date(world.now - 40 * 86_400_000))

// The trip goes through its whole life here: the day leads to two cards, one card to the trip, the
// trip to its picture, and the deletion back to a day with one card.
test('a trip is found by its day, shared as a picture and deleted', async ({ page, openPhone, sandbox }) => {
  // Unlike the shared step of that name, this one doesn't take the last match: Playwright's strict
  // mode fails the click if two buttons carry the name.
  const tap = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  const tripCards = page.getByRole('button', { name: /km\/h/ })
  // Forty days are longer than any month, so the phone always lands in an earlier one: on 31 July
  // it shows 21 June. The clock is set before the page opens, so that the page starts in that
  // month.
  await setMonthBefore(page, sandbox)

  await openPhone('pages/home/userCar/userCar')
  await tap(/本月里程/)
  // The distance must begin with 1 to 9, so a day with 0 km is passed over, and so is one with 0.8
  // km.
  const day = page.getByRole('button', { name: /星期. [1-9][\d.]* km$/ }).first()
  const dayBefore = (await day.getAttribute('aria-label')) ?? ''
  await day.click()
  await tap('查看行程')
  await expect(tripCards).toHaveCount(2)

  // The refusal is used up by the request that the next click sends, so the retry below gets the
  // track.
  sandbox.next({ path: '/openApi/historytrack/queryHistoryTrackDetail', fault: 'refused' })
  await tripCards.first().click()
  await expect(page.getByRole('button', { name: '轨迹加载失败，点击重试' })).toBeVisible()
  // A failure must not pass for a trip without data.
  await expect(page.getByText('暂无数据')).toHaveCount(0)
  await tap('轨迹加载失败，点击重试')
  await expect(page.getByRole('img', { name: '终点' })).toBeInViewport()

  await tap('分享')
  await page.getByRole('tab', { name: '个性化' }).click()
  await snap(page, 'personalised')
  await page.getByRole('tab', { name: '图表' }).click()
  await expect(page.getByText(/｜杭州/)).toBeVisible()
  await expect(page.getByRole('img', { name: '转速' })).toBeVisible()
  await tap('立即分享')
  // The wait starts before the tap, or a quick download would be over before anyone listens. It is
  // awaited only after the tap, since nothing would start it otherwise.
  const saving = page.waitForEvent('download')
  await tap('保存到相册')
  expect((await saving).suggestedFilename()).toMatch(/\.png$/)

  await tap('返回')
  await tap('更多')
  await tap('删除本条行程')
  await tap('确定')
  await expect(tripCards).toHaveCount(1)
  await tap('返回')
  // The label of a day ends with its distance, so the selected day must have another name once one
  // of its two trips is gone.
  await expect(page.getByRole('button', { name: /星期/, pressed: true })).not.toHaveAccessibleName(dayBefore)

  await tap('查看行程')
  // This needs no first(): one card is left, and strict mode would object to a second.
  await tripCards.click()
  // The page is reloaded twice, once on the trip and once with sharing open. Both times the trip
  // itself has to come back, with the end of its track in view.
  await page.reload()
  await expect(page.getByRole('img', { name: '终点' })).toBeInViewport()
  await tap('分享')
  await expect(page.getByRole('button', { name: '立即分享' })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('img', { name: '终点' })).toBeInViewport()
})

// Freezes the closing dialog at the moment when “OK” lies under the finger, so that the second tap
// hits it every time and not just when the timing is unlucky.
test('a double tap on “cancel” deletes no trip, although “OK” slides under the finger', async ({
  page,
  openPhone,
  sandbox,
}) => {
  await setMonthBefore(page, sandbox)
  await openPhone('pages/home/userCar/pastTrip')
  await page.getByRole('button', { name: /km\/h/ }).first().tap()
  const openMenu = () => page.getByRole('button', { name: '更多' }).tap()
  const entry = page.getByRole('button', { name: '删除本条行程' })
  await openMenu()
  await entry.tap()
  const ok = page.getByRole('button', { name: '确定' })
  await ok.waitFor()
  // Until its overlay has faded in, a dialog takes no tap.
  await expect(page.locator('.van-fade-enter-active')).toHaveCount(0)
  // The place is measured while the dialog stands still. Both taps go to these coordinates,
  // because a locator would follow the button as it slides away.
  const cancel = await page.getByRole('button', { name: '取消' }).last().boundingBox()
  const [x, y] = [(cancel?.x ?? 0) + 20, (cancel?.y ?? 0) + 20]
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  // The duration is stretched only now, so the dialog has opened at its usual speed, but closes
  // slowly enough to be caught on its way.
  await page.evaluate(() => document.documentElement.style.setProperty('--van-duration-base', '60s'))

  await page.touchscreen.tap(x, y)
  const slides = () => ok.evaluate((button) => button.closest('.app-popup')?.getAnimations().length)
  await expect.poll(slides, { message: 'The dialog slides out' }).toBeGreaterThan(0)
  // The handle keeps the paused animation within reach, so that it can be finished after the
  // second tap.
  const slide = await ok.evaluateHandle((button, y) => {
    const [slide] = button.closest('.app-popup')?.getAnimations() ?? []
    if (!slide) throw new Error('The dialog has gone.')
    slide.pause()
    // The slide is moved on in steps of 100 ms until the lower edge of “OK” is at least 10 px
    // below the finger: for a tap at y = 500, until it reaches 510.
    for (let ms = 0; button.getBoundingClientRect().bottom < y + 10; ms += 100) slide.currentTime = ms
    return slide
  }, y)
  await page.touchscreen.tap(x, y)
  // Without this the paused dialog would stay where it is and never be hidden.
  await slide.evaluate((slide) => slide.finish())
  await expect(ok).toBeHidden()
  // The menu still offers the deletion, which shows that the trip is still there.
  await openMenu()
  await expect(entry).toBeVisible()
})

test('the details of a trip are pulled up, scrolled and pulled down by touch', async ({
  page,
  openPhone,
}) => {
  // On a screen this small the speed chart starts out of view, which the first swipe depends on.
  await page.setViewportSize({ width: 320, height: 568 })
  // The trip is handed over as a message, so the page opens without the list before it.
  await openPhone('pages/baseInfo/itineraryDetails/itineraryDetails', {
    messages: (scene) => ({ transmitData: latestTrip(scene) }),
  })
  const share = page.getByRole('button', { name: '分享', exact: true })
  const speed = page.getByRole('img', { name: '车速' })
  await expect(share).toBeInViewport()
  await expect(speed).not.toBeInViewport()

  // The finger goes up by 370 px in four moves, through y = 427.5, 335 and 242.5 to 150. This
  // pulls the details up; the next swipe scrolls within them.
  await swipe(page, [100, 520], [100, 150])
  await expect(speed).toBeInViewport()
  await swipe(page, [100, 500], [100, 200])
  await expect(share).not.toBeInViewport()
  await swipe(page, [100, 200], [100, 500])
  await expect(share).toBeInViewport()
  // The same swipe as before has another effect now: the first one brought the content back to its
  // top, this one pulls the details down.
  await swipe(page, [100, 200], [100, 500])
  await expect(speed).not.toBeInViewport()
})

test.describe('on an unsteady line', () => {
  // Chromium logs ERR_FAILED for each aborted request, so the error is announced as expected.
  test.use({ expectedErrors: [/ERR_FAILED/] })

  test('charts that couldn’t load come with the network', async ({ page, openPhone }) => {
    // The charts' script is a chunk of its own, so the rest of the page loads while this is
    // blocked.
    await page.route('**/assets/plot-*.js', (route) => route.abort())
    await openPhone('pages/baseInfo/itineraryDetails/itineraryDetails', {
      messages: (scene) => ({ transmitData: latestTrip(scene) }),
    })
    const retry = page.getByRole('button', { name: '重试' })
    await expect(retry).toHaveCount(2)
    // The browser's own message about a failed dynamic import contains this word, and the rider
    // shouldn't get to read it.
    await expect(page.getByText(/import/)).toHaveCount(0)

    await page.unroute('**/assets/plot-*.js')
    // Lifting the block doesn't change whether the browser thinks it is online, so the event is
    // sent by hand. No retry button is pressed: the charts have to come by themselves.
    await page.evaluate(() => dispatchEvent(new Event('online')))
    await expect(retry).toHaveCount(0)
    await expect(page.getByRole('img', { name: /车速|转速/ }).locator('canvas')).toHaveCount(2)
  })
})

test('a trip is shared with its charts although its track failed to load at first', async ({
  page,
  openPhone,
  sandbox,
}) => {
  sandbox.next({ path: '/openApi/historytrack/queryHistoryTrackDetail', fault: 'refused' })
  await openPhone('pages/baseInfo/itineraryDetails/itineraryDetails', {
    messages: (scene) => ({ transmitData: latestTrip(scene) }),
  })
  // Both retry buttons are left alone, so sharing starts from a page whose track is still missing.
  await expect(page.getByRole('button', { name: '重试', exact: true })).toHaveCount(2)
  await page.getByRole('button', { name: '分享', exact: true }).tap()
  await page.getByRole('tab', { name: '图表' }).tap()
  await expect(topPage(page).getByRole('img', { name: '转速' })).toBeVisible()
})

test('the ride report goes from its offer to its poster', async ({ page, openPhone, sandbox }) => {
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await openPhone('pages/home/userCar/userCar', { situations: ['ride report ready'] })
  await page.getByRole('dialog').getByRole('img').first().click()

  // This request is answered, but with a code in place of a report, which must lead to the same
  // offer to retry as a failure.
  sandbox.next({ path: '/openApi/ride-report/getReport', body: { code: 3001 } })
  await tap('开启我的报告')
  await tap('同意并开启')
  await expect(page.getByText('服务异常，请稍后重试')).toBeVisible()
  // From here on the sandbox's real answer passes through, with each reason made eight times as
  // long. The retry below fetches it, and the page of keywords then has to cope with long text.
  await page.route(/getReport/, async (route) => {
    const json = await route.fetch().then((response) => response.json())
    for (const tag of json.data.reportJson.personalityTags) tag.reason = tag.reason.repeat(8)
    await route.fulfill({ json })
  })
  await tap('重试')
  // The titles stand in the order of the report's pages. One is a pattern, since either of two
  // headings may appear there.
  for (const title of ['你在路上', '车轮一共滚过', '相伴了', /追光|夜行/, '关键词', '所有骑士']) {
    await expect(page.getByRole('heading', { name: title })).toBeInViewport()
    // A ratio of 1 asks for the whole text to be in view, so a long reason that pushes it over the
    // edge fails the test.
    if (title === '关键词') await expect(page.getByText(/骑行的节奏/)).toBeInViewport({ ratio: 1 })
    await snap(page, String(title))
    await tap('下一页')
  }
  await snap(page, 'identity')

  await tap('生成分享海报')
  const saving = page.waitForEvent('download')
  await tap('保存到相册')
  expect((await saving).suggestedFilename()).toMatch(/\.png$/)
  await snap(page, 'poster')
})

// The first rider creates and leads the team, the second joins with its password. What one does
// must reach the other's page without a reload.
test('two riders ride as a team', async ({ page, secondPage, openPhone, sandbox }) => {
  const tap = (name: string | RegExp, on = page) => on.getByRole('button', { name, exact: true }).click()
  await openPhone('pages/home/userCar/userCar')
  await tap('组队骑行')
  await tap('创建队伍')
  await page.getByRole('textbox').fill('周末跑山')
  await tap('创建')
  await expect(page.getByRole('heading', { name: '周末跑山' })).toBeVisible()
  // The password is read off the page, as the second rider needs the one of this very team.
  const password = (await page.getByText(/^\d{6}$/).textContent()) ?? ''

  await openPhone('pages/teamRide/createOrJoinTeam', { page: secondPage, account: '13800000002' })
  await tap('加入队伍', secondPage)
  await secondPage.getByRole('textbox').fill('wrong')
  await tap('确认', secondPage)
  await expect(secondPage.getByRole('dialog').getByText('队伍密码不正确')).toBeVisible()
  await secondPage.getByRole('textbox').fill(password)
  await tap('确认', secondPage)

  await tap('修改目的地')
  await page.getByPlaceholder('请输入搜索内容').fill('望江府')
  await tap('搜索')
  await tap(/望江府/)
  await expect(page.getByRole('img', { name: '周末骑士' })).toBeAttached()
  await expect(secondPage.getByText(/望江府/)).toBeVisible()
  // Only the first rider may change the destination so far. Once that rider has left, the button
  // appears for the second.
  await expect(secondPage.getByRole('button', { name: '修改目的地' })).toBeHidden()

  // The first attempt to leave is refused, and the rider must be able to try again from the same
  // page.
  sandbox.next({ path: '/openApi/ridingTeamApi/exitTeam', fault: 'refused' })
  await tap('退出')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await tap('退出')
  await expect(page.getByRole('button', { name: /本月里程/ })).toBeVisible()
  await expect(secondPage.getByRole('button', { name: '修改目的地' })).toBeVisible()
})

test('a rider who returns while a team is being created is led to it', async ({ page, openPhone }) => {
  const tap = (name: string) => page.getByRole('button', { name, exact: true }).click()
  // The request is held before the page opens, so the team can't be created until the rider has
  // gone away and come back.
  const release = await hold(page, 'createTeam')
  await openPhone('pages/home/userCar/userCar')
  await tap('组队骑行')
  await tap('创建队伍')
  await page.getByRole('textbox').fill('周末跑山')
  await tap('创建')
  // The first step back closes just the dialog, the second leaves the page. The request is still
  // waiting all the while.
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.goBack()
  await tap('组队骑行')
  await expect(page.getByRole('button', { name: '加入队伍' })).toBeVisible()
  release()
  await expect(page.getByRole('heading', { name: '周末跑山' })).toBeVisible()
})

test('the race centre leads from its list to the standings of a round', async ({
  page,
  openPhone,
  sandbox,
}) => {
  await openPhone('pages/home/userCar/userCar')
  // This is set only after the home page has opened, right before the tap that loads the list.
  sandbox.next({ path: '/openApi/race/v1/events', fault: 'refused' })
  await page.getByRole('button', { name: /赛事/ }).click()
  await page.getByRole('button', { name: '点击重试' }).click()
  await page.getByRole('button', { name: /岚峰杯/ }).click()
  await expect(page.getByText('本站进行中，积分暂未结算')).toBeVisible()
  await page.getByRole('button', { name: /西安/ }).click()
  await expect(page.getByText('暂无积分')).toBeVisible()
})

test('a history that stayed open over the month’s end asks once for the new month', async ({
  page,
  sandbox,
  openPhone,
}) => {
  // It is two hours before midnight in China. The offset is written out, so the time zone of the
  // test machine doesn't matter.
  await page.clock.install({ time: new Date('2026-11-30T22:00:00+08:00') })
  await openPhone('pages/home/userCar/historyCourse')
  await page.clock.resume()
  await atRest(page)
  // Counting starts once the page is at rest, so the requests of its opening are left out.
  let requests = 0
  page.on('request', (request) => (requests += Number(request.url().includes('queryRouteStatList'))))

  // This moves the date without firing timers, so the page has to notice the new month when it
  // becomes visible again.
  await page.clock.setSystemTime(new Date('2026-12-01T08:00:00+08:00'))
  await page.evaluate(() => {
    for (const hidden of [true, false]) {
      // The property must stay configurable, as the second round defines it again.
      Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })
  await expect(page.getByRole('tab', { name: '12月' })).toHaveAttribute('aria-selected', 'true')
  await expect(page.getByRole('button', { name: /^12月1日 星期二/ })).toHaveText('1')
  // A superfluous second request would come late, so the page comes to rest before the count is
  // checked.
  await atRest(page)
  expect(requests).toBe(1)

  // Nothing is known of its days, least of all that one is today.
  sandbox.next({ path: '/openApi/subRoute/app/v2/queryRouteStatList', fault: 'refused' })
  await page.getByRole('tab', { name: '10月' }).tap()
  await expect(page.getByRole('heading', { name: '10月01日 星期四' })).toBeVisible()
})

test('a ride that was made while the app was in the background is listed on the return', async ({
  page,
  phone,
  openPhone,
}) => {
  const { world, rider } = await openPhone('pages/home/userCar/pastTrip')
  const vehicle = vehicles(world).of(rider)[0]!
  // One ride is kept as a pattern for the new one before the list is emptied.
  const [ride] = trips(world).of(vehicle)
  trips(world).clear()
  // Pulling down refreshes the list. After the return below nobody pulls, so the ride has to
  // appear by itself.
  await swipe(page, [180, 400], [180, 700])
  await expect(page.getByText('这段时间没有行程')).toBeVisible()

  await phone((device) => device.leaveApp())
  // It begins now, since a minute ago may be the month before.
  trips(world)
    .of(vehicle)
    .push({ ...ride!, start: world.now, end: world.now + 60_000 })
  await phone((device) => device.returnToApp())
  await expect(page.getByRole('button', { name: /km\/h/ })).toHaveCount(1)
})
