/*
 * Follows what an owner sets up on the vehicle from request to confirmation: settings, fence,
 * firmware and NFC keys. The pages send a command and show it as pending, and the simulated
 * vehicle answers only when the tests advance the world's clock. That clock is separate from the
 * page's own, which drives countdowns and timers in the browser. A command must therefore have
 * been sent before the world moves on.
 */
import { remoteTasks } from '../sandbox/world/tasks'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { trusting } from './prepare'
import { snap } from './sheets/snap'
import { button, choose, takesTouches, tap } from './steps'

test('a setting is pending while the vehicle sleeps, and confirmed when it wakes', async ({
  page,
  sandbox,
  openPhone,
}) => {
  // A locator is looked up anew at each use, so it can be made before the page opens and still
  // finds the entry after each way back.
  const delay = topPage(page).getByRole('button', { name: /^大灯延时/ })
  await openPhone('pages/home/userCar/carSetting', { situations: ['vehicle asleep'] })
  await delay.click()
  await tap(page, '延时30s')
  await tap(page, '设置')
  await expect(page.getByText('等待车辆上电执行')).toBeVisible()
  await tap(page, '返回')
  await expect(delay).toContainText('正在下发')

  await delay.click()
  // The vehicle wakes while the setting's page is open, so the confirmation must appear there
  // without a reload.
  sandbox.situation('vehicle wakes')
  sandbox.world.advance(10_000)
  await expect(page.getByText('指令执行成功')).toBeVisible()
  await snap(page, 'confirmed')
  await tap(page, '返回')
  await expect(delay).toContainText('延时30s')
})

test('a vehicle that rides out of its fence raises an alarm with a place', async ({
  page,
  sandbox,
  openPhone,
}) => {
  await openPhone('pages/baseInfo/setDeviceFence/setDeviceFence', { situations: ['no alarms'] })
  await expect(page.getByRole('img', { name: '车辆' })).toBeVisible()
  const slider = page.getByRole('slider')
  const knob = await slider.boundingBox()
  // A tap at coordinates waits for nothing, unlike one on a locator, so the page must be ready for
  // touches first.
  await takesTouches(page)
  // This hits the track near its left end, at half its height, to choose a small radius.
  await page.touchscreen.tap(30, (knob?.y ?? 0) + (knob?.height ?? 0) / 2)
  await expect.poll(async () => Number(await slider.getAttribute('aria-valuenow'))).toBeLessThan(1)
  const radius = Number(await slider.getAttribute('aria-valuenow'))
  await slider.press('ArrowRight')
  // One key press adds a tenth. The sum is rounded in tenths because 0.7 + 0.1 gives
  // 0.7999999999999999, while round(0.7 × 10 + 1) / 10 gives the 0.8 that the slider shows.
  await expect(slider).toHaveAttribute('aria-valuenow', String(Math.round(radius * 10 + 1) / 10))
  await tap(page, '以爱车为中心')
  await snap(page, 'fence drawn')
  await tap(page, /^确 ?认$/)
  await tap(page, /报警消息/)
  await expect(topPage(page).getByText('没有报警消息')).toBeVisible()

  // Five minutes pass in the world, enough for the vehicle to ride out of the small fence.
  sandbox.world.advance(300_000)
  const pushBanner = page.getByText(/^追风 500 · /)
  await expect(pushBanner).toBeVisible()
  // It may be back inside, and out again, by now.
  await expect(topPage(page).getByText('车辆已驶出设定范围').first()).toBeVisible()
  await tap(page, '查看位置')
  await expect(topPage(page).getByText(/浙江省杭州市/)).toBeVisible()
  await expect(topPage(page).locator('canvas').first()).toBeVisible()
})

test('an alarm’s own page can lead to it while the phone is still finding itself for the list', async ({
  page,
  phone,
  openPhone,
}) => {
  await openPhone('pages/baseInfo/carMessage/carMessage')
  await phone(({ state }) => (state.position.source = 'browser'))
  // It returns a watch's number, but never calls back with a position or an error. The list's
  // search for the phone thus stays open while the alarm's own page is used.
  await page.evaluate(() => Object.defineProperty(navigator.geolocation, 'watchPosition', { value: () => 1 }))
  await button(page, '导航到报警地点').first().tap()
  await page.getByText('高德地图').tap()
  await button(page, '查看位置').first().tap()
  await tap(page, '导航到报警地点')
  // The choice of maps must open here too, although the first search has never ended.
  await expect(page.getByText('高德地图')).toBeVisible()
})

test('firmware waits for its conditions, and is installed at the second attempt', async ({
  page,
  sandbox,
  openPhone,
}) => {
  // The page's clock is installed before the page opens, so that its timers can be moved forward
  // later.
  await page.clock.install()
  await openPhone('pages/baseInfo/deviceDetail/upgradeList', { situations: ['upgrade fails'] })
  await tap(page, /^智能仪表/)
  await tap(page, '开始升级')
  await tap(page, '下一步')
  await expect(page.getByText('OTA升级条件确认')).toBeVisible()
  await tap(page, '下一步')
  await expect(page.getByText('未满足升级条件')).toBeVisible()
  // Parking fulfils the conditions, but the page learns of it only when they are checked again.
  sandbox.situation('vehicle parked')
  await tap(page, '已检查无误')
  await expect(page.getByRole('img', { name: '未通过' })).toBeHidden()

  // Takes the steps from the fulfilled conditions to the end of the upgrade. Both attempts run
  // through it, so the second has to ask for consent again.
  async function agreeAndRun(): Promise<void> {
    await tap(page, '下一步')
    await page.getByRole('checkbox').check()
    await snap(page, 'notices')
    // The page's clock moves on ten seconds before the start is tapped; the minute for the
    // installation passes in the world instead.
    await page.clock.fastForward(10_000)
    await tap(page, '开始升级')
    await expect(page.getByRole('progressbar', { name: '正在升级中' })).toBeVisible()
    sandbox.world.advance(60_000)
  }
  await agreeAndRun()
  await expect(page.getByText('车辆网络中断')).toBeVisible()
  await snap(page, 'failed')
  // The new attempt starts over at the conditions and doesn't rely on the earlier check.
  await tap(page, '再试一次')
  await tap(page, '下一步')
  await expect(page.getByText('OTA升级条件确认')).toBeVisible()
  await agreeAndRun()
  await expect(page.getByText('升级成功')).toBeVisible()
})

test('the instrument is upgraded although its Wi-Fi drops, a push is tapped and the app ends', async ({
  page,
  phone,
  openPhone,
}) => {
  await openPhone('pages/instrumentUpgrade/instrumentUpgrade', {
    query: { downloadUrl: '/sandbox/files/instrument-2.1.25.bin' },
  })
  await phone(({ state }) => (state.instrument.upgrades = 'dropped'))
  await tap(page, '下载升级包')
  await tap(page, '去连接仪表WIFI')
  await page.getByRole('switch', { name: /^LFRIDE-/ }).click()
  // This closes the Wi-Fi settings and leads back to the upgrade, now connected to the instrument.
  await page.getByRole('dialog').getByRole('button', { name: '返回' }).click()
  await tap(page, '开始升级')
  await expect(page.getByRole('alert')).toHaveText('与仪表的连接已断开')
  await snap(page, 'dropped')

  // The drop has also cost the phone its connection, so both the outcome and the network are set
  // before the next attempt.
  await phone(({ state }) => (state.instrument.upgrades = 'installed'))
  await phone(({ state }) => (state.wifi.network = 'instrument'))
  await tap(page, '开始升级')
  // Two links and a tapped push arrive during the upgrade. None may lead away from the page or
  // break off the transfer.
  await phone(({ openLink }) => openLink('lfmc://widget?action=findCar'))
  await phone(({ openLink }) => openLink('lfmc://ridingReport?reportYear=2025'))
  await phone(({ receivePush }) => receivePush({ title: '骑行提醒', content: '今天适合骑行', payload: {} }))
  await page.getByText('今天适合骑行').click()
  await snap(page, 'upgrading')
  await expect(page.getByText('请连接仪表WIFI后查看最新信息')).toBeVisible({ timeout: 10_000 })

  // The reload ends the app before it could confirm the new version, so the page must pick up from
  // what it has stored.
  await page.reload()
  await expect(button(page, '重新下载并升级')).toBeVisible()
  await snap(page, 'after the app has ended')
  await phone(({ state }) => (state.wifi.network = 'instrument'))
  // The version appears once the phone is back in the instrument's network, and it matches that of
  // the downloaded file.
  await expect(page.getByText('当前仪表版本：2.1.25')).toBeVisible({ timeout: 10_000 })
})

test('a wallet card is paired out of Bluetooth range, named, and deleted', async ({
  page,
  sandbox,
  phone,
  openPhone,
}) => {
  sandbox.next({ path: '/openApi/nfcKey/queryListByTerId', fault: 'refused' })
  await openPhone('pages/baseInfo/nfc/list')
  // The switch for physical cards must be right even though the list of keys has failed to load.
  await expect(page.getByRole('switch', { name: 'NFC实体卡' })).toBeChecked()
  await tap(page, '重试')
  // With Bluetooth off, the pairing has to go through the back-end as a task for the vehicle.
  await phone(({ state }) => (state.bluetooth.isOn = false))
  await tap(page, '添加 NFC 钥匙')
  await tap(page, '立即添加')
  const sent = page.waitForResponse(/saveSendTaskByTer/)
  await tap(page, '开始配对')
  // The task must exist before the world moves on, or the ten seconds would pass without anything
  // to carry out.
  await sent
  sandbox.world.advance(10_000)
  await page.getByRole('textbox').fill('我的手机')
  await snap(page, 'naming')
  await tap(page, '保存')

  await tap(page, '我的手机的更多操作')
  await tap(page, '删除')
  await snap(page, 'delete?')
  await tap(page, '确定')
  await expect(page.getByText('指令已下发')).toBeVisible()
  await expect(topPage(page).getByText('我的手机')).toBeHidden()
  // The card leaves the list at once, while the notice remains until the vehicle has confirmed.
  await expect(page.getByText('等待车辆确认删除')).toBeVisible()
  await snap(page, 'deletion pending')
})

test.describe('out of range', () => {
  test.use({ phoneState: { ...trusting, bluetooth: { isVehicleNear: false } } })

  test('of two deleted cards, the one that the waking vehicle refuses to delete is deleted again', async ({
    page,
    sandbox,
    openPhone,
  }) => {
    const notice = page.getByRole('alert').getByText('仍可解锁')
    // The buttons are looked for inside the dialog, so one of the same name on the page behind
    // can't be hit.
    const remove = async (name: string) => {
      await tap(page, `${name}的更多操作`)
      await choose(page, '删除')
      await choose(page, '确定')
      await expect(button(page, `${name}的更多操作`)).toBeHidden()
    }
    await openPhone('pages/baseInfo/nfc/list', { situations: ['vehicle asleep', 'remote tasks fail'] })
    await remove('随车主卡')
    // Failure is switched off between the two deletions, so just the first card's task is refused
    // when the vehicle wakes.
    remoteTasks(sandbox.world).failing = false
    await remove('备用卡')
    await expect(page.getByText('暂无钥匙')).toBeVisible()
    await expect(page.getByText('等待车辆确认删除')).toBeVisible()
    // As long as the vehicle sleeps, nothing has been refused, so there is no warning yet.
    await expect(notice).toBeHidden()

    sandbox.situation('vehicle wakes')
    sandbox.world.advance(10_000)
    await expect(notice).toContainText('随车主卡')
    await snap(page, 'deletion refused')

    // The repeated deletion is a new task, sent after failure was switched off, so ten more
    // seconds are enough to clear both notices.
    await tap(page, '再次删除')
    await expect(page.getByText('等待车辆确认删除')).toBeVisible()
    sandbox.world.advance(10_000)
    await expect(page.getByText('等待车辆确认删除')).toBeHidden()
    await expect(notice).toBeHidden()
  })
})
