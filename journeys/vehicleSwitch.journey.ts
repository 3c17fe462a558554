/*
 * Plays out what happens when the current vehicle or the rider changes while a page still works
 * with the old one. The tests share one pattern: hold back an answer such as getCarsByAppUser, let
 * the page start something, change the sandbox's world directly, then release the answer.
 * Listeners on outgoing requests gather commands or updates, and the lists must stay empty. Where
 * vehicle commands are checked, endCommands first sends a harmless one, so a wrongly sent command
 * before it would already be on the list.
 */
import type { Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'
import { type Fence, fences } from '../sandbox/world/fences'
import { riders } from '../sandbox/world/riders'
import { vehicles } from '../sandbox/world/vehicles'
import { expect, test } from './fixtures'
import { fillLogin, logIn, submitLogin } from './logIn'
import { topPage } from './openPage'
import { button, choose, expectText, hold, pressKnob, tap } from './steps'

const TAB = 'pages/home/userCar/userCar'

/** The vehicle tab shows it, also behind another page. */
const connectedKey = (page: Page) => page.getByRole('img', { name: '蓝牙钥匙已连接', includeHidden: true })

/** The vehicle takes one command after the other, so this one ends after all others. */
async function endCommands(page: Page): Promise<void> {
  // The command needs a connected key, and after a switch the connection may still be under way.
  await expect(connectedKey(page)).toBeVisible()
  await tap(page, '寻车')
  // Seeing the text appear first matters: toBeHidden alone would pass at once, before the command
  // had even started.
  await expect(page.getByText('寻车中')).toBeVisible()
  await expect(page.getByText('寻车中')).toBeHidden()
}

/**
 * Each entry opens a question on its own page (ask) and confirms it (answer). The test changes the
 * current vehicle between the two, so ask must stop short of sending anything.
 */
const QUESTIONS = [
  {
    route: 'pages/home/userCar/commandSetting?prop=vibrateRate',
    ask: (page: Page) => tap(page, '关闭'),
    answer: (page: Page) => choose(page, '设置'),
  },
  {
    route: 'pages/baseInfo/setDeviceFence/setDeviceFence',
    ask: (page: Page) => page.getByRole('switch').tap(),
    async answer(page: Page) {
      // This entry is the second round, index 1, which makes own[(1 + 1) % 2] = own[0] current.
      // Its fence has a radius of 2500, shown as 2.5. Moving the entry to an even index would make
      // the vehicle with 5000 current and break this value.
      await choose(page, '是')
      // The other vehicle's own fence, not the circle that was on the map.
      await expect(page.getByRole('slider')).toHaveAttribute('aria-valuenow', '2.5')
    },
  },
  {
    route: 'pages/home/userCar/carDetail',
    async ask(page: Page) {
      await tap(page, /^爱车名称/)
      await topPage(page).getByRole('textbox').fill('小橙')
    },
    answer: (page: Page) => tap(page, '确认修改'),
  },
]

test('what was asked about one vehicle never reaches the one that becomes current meanwhile', async ({
  page,
  sandbox,
  openPhone,
}) => {
  const { world } = sandbox
  const rider = riders(world).all[0]!
  const own = vehicles(world).of(rider).slice(0, 2)
  // Both fences share one centre and differ in radius, so the slider alone tells whose fence is
  // shown. The terminalId keeps the two area ids apart.
  const addFence = (index: number, centerRadius: number) => {
    const { carVin, terminalId } = own[index]!
    const circle = { centerLng: 120.2, centerLat: 30.25, centerRadius, state: 1 }
    const fence: Fence = { areaId: `a${terminalId}`, name: carVin, carVin, ...circle }
    fences(world).save(own[index]!, fence, world.now)
  }
  addFence(0, 2500)
  addFence(1, 5000)
  const sent: string[] = []
  // Records the requests that would carry out one of the three answers. The list spans all rounds
  // and is compared once at the end.
  page.on('request', (request) => {
    if (/saveSendTaskByTer|fence\/update|updateNormalInfo/.test(request.url())) sent.push(request.url())
  })

  await openPhone(TAB)
  for (const [index, { route, ask, answer }] of QUESTIONS.entries()) {
    // The hold must stand before the taps that make the page ask for the vehicles, or the answer
    // would slip through.
    const release = await hold(page, 'getCarsByAppUser')
    await tap(page, '我的')
    await tap(page, '爱车')
    await page.evaluate((route) => window.__phone?.pages.show(route), route)
    await ask(page)
    // The question is already open for the old vehicle here. The rounds make own[1], own[0] and
    // own[1] current, so each one is a real change.
    vehicles(world).makeCurrent(own[(index + 1) % 2]!, rider)
    // Waiting starts before the release, as a response that came in between would be missed. Only
    // once it has arrived is the question answered.
    const isKnown = page.waitForResponse(/queryCarModelExtend/)
    release()
    await isKnown
    await answer(page)
    await expect(page.getByText('当前车辆已切换')).toBeVisible()
    // Removes this round's hold, so that the next round can set up a fresh one.
    await page.unrouteAll()
    await tap(page, '返回')
  }
  expect(sent).toEqual([])
})

test('a slide that began on one vehicle doesn’t unlock the next', async ({ page, sandbox, openPhone }) => {
  sandbox.situation('vehicle parked')
  const { world } = sandbox
  const rider = riders(world).all[0]!
  const own = vehicles(world).of(rider)
  const changes: string[] = []
  // Registered before the phone opens, so no change to the vehicle can go unnoticed. A request
  // without a body still counts, as an empty string.
  page.on('request', (request) => {
    if (request.url().endsWith('/sandbox/vehicle')) changes.push(request.postData() ?? '')
  })

  await openPhone(TAB)
  // A vehicle that is shown for the first time gets a new control anyway: the first round only makes both known.
  for (const [index, route] of [TAB, 'pages/home/userCar/vehicleLocalization', TAB].entries()) {
    const release = await hold(page, 'getCarsByAppUser')
    await tap(page, '我的')
    await tap(page, '爱车')
    await expect(connectedKey(page)).toBeVisible()
    if (route !== TAB) await page.evaluate((route) => window.__phone?.pages.show(route), route)
    // The mouse button stays down from here until mouse.up, so the vehicle changes in the middle
    // of one slide.
    const { x, y } = await pressKnob(page, '右滑开机')
    await page.mouse.move(x + 60, y, { steps: 5 })
    const next = own[(index + 1) % 2]!
    vehicles(world).makeCurrent(next, rider)
    release()
    // The slide may go on only when the new vehicle is shown, otherwise it would end on the old
    // one and prove nothing. Hidden elements count because the tab may lie behind the map page.
    await expect(page.getByRole('button', { name: next.nickName, includeHidden: true })).toHaveCount(1)
    await expect(connectedKey(page)).toHaveCount(1)
    // Measured from where the knob was pressed: 60 pixels before the switch, 300 in all after it.
    await page.mouse.move(x + 300, y, { steps: 5 })
    await page.mouse.up()
    if (route !== TAB) await tap(page, '返回')
    // An unlock from the slide would run before this command, so the empty list below is no matter
    // of timing.
    await endCommands(page)
    expect(changes).toEqual([])
    await page.unrouteAll()
  }
})

test('the map app isn’t sent to a vehicle under the address of the one before', async ({
  page,
  sandbox,
  openPhone,
  expectedErrors,
}) => {
  const { world } = sandbox
  const rider = riders(world).all[0]!
  await openPhone(TAB, { situations: ['vehicle parked'] })
  const release = await hold(page, 'getCarsByAppUser')
  await tap(page, '我的')
  await tap(page, '爱车')
  await page.evaluate(() => window.__phone?.pages.show('pages/home/userCar/vehicleLocalization'))
  // The first vehicle's address has to be there before the switch, or there would be nothing
  // outdated to send to the map app.
  await expect(page.getByText(/浙江省杭州市.+号/)).toBeVisible()

  expectedErrors.push(/ERR_FAILED/)
  // Blocked only now, after the first address was found. The next lookup fails, so the page has no
  // address for the new vehicle, and the browser's error is announced as expected.
  await page.route('**/regeo*', (route) => route.abort())
  const isLookedUp = page.waitForRequest('**/regeo*')
  vehicles(world).makeCurrent(vehicles(world).of(rider)[1]!, rider)
  release()
  await isLookedUp
  await tap(page, '导航')
  await expect(page.getByText('未获取到定位信息')).toBeVisible()
})

test('the map drops the vehicle before, and goes to the next one once it has reported', async ({
  page,
  sandbox,
  openPhone,
}) => {
  const { world } = sandbox
  const rider = riders(world).all[0]!
  const vehicle = page.getByRole('img', { name: '爱车位置' })
  await openPhone(TAB, { situations: ['vehicle parked'] })
  const release = await hold(page, 'getCarsByAppUser')
  await tap(page, '我的')
  await tap(page, '爱车')
  await page.evaluate(() => window.__phone?.pages.show('pages/home/userCar/vehicleLocalization'))
  await expect(vehicle).toBeInViewport()

  // An empty list plays a vehicle that has not reported yet. The map must then show no vehicle
  // rather than the previous one's place.
  await page.route('**/getRecentlyDataByVins*', (route) => route.fulfill({ json: { code: 200, data: [] } }))
  vehicles(world).makeCurrent(vehicles(world).of(rider)[1]!, rider)
  release()
  await expect(vehicle).toBeHidden()
  // Real answers come through again. Nothing is tapped afterwards, so the page has to ask again by
  // itself.
  await page.unrouteAll()
  await expect(vehicle).toBeInViewport()
})

test('the history never shows the distance of the vehicle before under the name of the current one', async ({
  page,
  sandbox,
  openPhone,
}) => {
  const { world } = sandbox
  const rider = riders(world).all[0]!
  const next = vehicles(world).of(rider)[1]!
  await openPhone('pages/home/userCar/historyCourse')
  vehicles(world).makeCurrent(next, rider)
  // After the reload the page can't know of the switch yet, so it shows the old vehicle's
  // distance, which has four digits.
  const tellVehicle = await hold(page, 'getCarsByAppUser')
  await page.reload()
  await expect(page.getByText(/^\d{4}km$/).first()).toBeVisible()

  // Held before the vehicle is told, which opens the moment in question: the new name is there,
  // its distance is not, and the page must show "--km".
  const tellDistance = await hold(page, 'queryCarBindDaysAndMileage')
  tellVehicle()
  await expect(page.getByRole('heading', { name: next.nickName })).toBeVisible()
  await expect(page.getByText('--km').first()).toBeVisible()
  tellDistance()
  await expect(page.getByText(/^\d+km$/).first()).toBeVisible()
})

/** How the vehicle or the rider changes while a widget's tap waits for the vehicle's data. */
const CHANGES = [
  {
    name: 'nobody was logged in',
    // The form is filled beforehand, so that only submitting it lies between the tap and the
    // login.
    async tapBeforeIt(page: Page, tapWidget: () => Promise<void>) {
      await fillLogin(page)
      await tapWidget()
      await submitLogin(page)
    },
  },
  {
    name: 'another rider logs in',
    async tapBeforeIt(page: Page, tapWidget: () => Promise<void>) {
      await logIn(page, '13800000002')
      await tapWidget()
      await page.evaluate(() => window.__phone?.pages.show('pages/baseInfo/accountSecurity/accountSecurity'))
      await tap(page, '登出')
      await fillLogin(page)
      await submitLogin(page)
    },
  },
  {
    name: 'the rider switches to another vehicle',
    async tapBeforeIt(page: Page, tapWidget: () => Promise<void>) {
      await logIn(page)
      await tapWidget()
      await tap(page, '车库')
      await button(page, '切换').first().tap()
      await expect(page.getByText('切换成功')).toBeVisible()
      await tap(page, '返回')
    },
  },
  {
    name: 'another phone has switched the vehicle since the cache was cleared',
    // The world changes after the cache is cleared, and the vehicle list is held over the reload,
    // so the widget's tap comes before the page learns which vehicle is current.
    async tapBeforeIt(page: Page, tapWidget: () => Promise<void>, { world }: Sandbox) {
      await logIn(page)
      await page.evaluate(() => window.__phone?.pages.show('pages/baseInfo/systemSettings/systemSettings'))
      await tap(page, /^清除缓存/)
      const [rider] = riders(world).all
      vehicles(world).makeCurrent(vehicles(world).of(rider!)[1]!, rider!)
      const tellVehicle = await hold(page, 'getCarsByAppUser')
      await page.reload()
      await tapWidget()
      tellVehicle()
    },
  },
]

for (const { name, tapBeforeIt } of CHANGES) {
  test(`a widget’s tap unlocks nothing when ${name}`, async ({ page, phone, sandbox }) => {
    sandbox.situation('vehicle parked')
    const changes: string[] = []
    page.on('request', (request) => {
      if (request.url().endsWith('/sandbox/vehicle')) changes.push(request.postData() ?? '')
    })
    // Set before the login, so the vehicle's data stays away until the change is complete.
    // Releasing it earlier would let the tap be handled before anything had changed.
    const release = await hold(page, 'getTerParamValList')
    const tapWidget = () => phone(({ openLink }) => openLink('lfmc://widget?action=toggleLock'))
    await tapBeforeIt(page, tapWidget, sandbox)
    release()

    await tap(page, '我的')
    await tap(page, '爱车')
    await endCommands(page)
    await expectText(page, '已上锁')
    expect(changes).toEqual([])
  })
}
