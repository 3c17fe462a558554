/*
 * Takes a rider with a dash cam from the first connection to recordings kept on the phone, against
 * a camera simulated in the sandbox. The thread through the tests is recordStatus: the list of
 * recordings and the video put the camera in playback (CLOSE), and leaving them, locking the phone
 * or finding a camera left in playback must set it recording again (OPEN). Storage from
 * knownCamera stands in for an earlier connection, while situations and faults make the camera
 * slow, silent or unreadable. The helpers look for buttons on the top page, since others may lie
 * beneath it.
 */
import type { Page } from '@playwright/test'
import type { Scene } from '../sandbox/examples'
import { CAMERA_PATH } from '../sandbox/outside/dashcam'
import { knownCamera } from '../sandbox/telematics/dashcam'
import { dashcam, HOTSPOT } from '../sandbox/world/dashcam'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { trusting } from './prepare'
import { snap } from './sheets/snap'

/**
 * Recordings are recognised by a time such as 08:15:30 in their button's name, so any other button
 * on the top page with such a time would count as one.
 */
const CLOCK_TIME = /\d\d:\d\d:\d\d/

const button = (page: Page, name: string | RegExp) => topPage(page).getByRole('button', { name }).last()
/**
 * Dialogs are sought in the whole document, not within the top page.
 */
const dialogButton = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name })
const recordings = (page: Page) => topPage(page).getByRole('button', { name: CLOCK_TIME })

/**
 * Ticks the first count recordings after switching to the managing mode. Needs that mode to be off
 * and at least count recordings in the list; otherwise a click waits until the test times out.
 */
async function select(page: Page, count: number): Promise<void> {
  await button(page, '管理').click()
  for (let index = 0; index < count; index++) await topPage(page).getByRole('checkbox').nth(index).click()
}

/**
 * Confirms the scanner with what it already holds, where scanForeignCode overwrites the field
 * first.
 */
async function scanLabel(page: Page): Promise<void> {
  await button(page, '扫码连接').click()
  await page.getByRole('button', { name: '完成' }).click()
}

/** The scanner opens again by itself afterwards. */
async function scanForeignCode(page: Page): Promise<void> {
  await button(page, '扫码连接').click()
  await page.getByRole('textbox').fill('https://example.com')
  await page.getByRole('button', { name: '完成' }).click()
  await expect(page.getByText('请扫描记录仪二维码')).toBeVisible()
}

test('a rider connects, watches, downloads, and keeps a recording in the album', async ({
  page,
  openPhone,
  sandbox,
}) => {
  test.slow()
  const camera = dashcam(sandbox.world)
  const logged: string[] = []
  page.on('console', (message) => logged.push(message.text()))
  await openPhone('pages/home/userCar/userCar')
  await button(page, '记录仪').click()
  await scanForeignCode(page)
  // The scanner is open again after the foreign code, so confirming is enough; scanLabel would
  // first look for the button that opens it.
  await page.getByRole('button', { name: '完成' }).click()
  await button(page, HOTSPOT.ssid).click()

  await recordings(page).first().click()
  // Read without polling, because the list of recordings had already put the camera in playback
  // before this one was opened.
  expect(camera.properties.recordStatus).toBe('CLOSE')
  await expect(page.getByRole('button', { name: '截图' })).toBeEnabled()
  await page.getByRole('button', { name: '全屏' }).click()
  await expect(page.getByRole('button', { name: '退出全屏' })).toBeVisible()
  // Back must leave full screen and nothing more. The exact name in the next check keeps 退出全屏 from
  // passing for 全屏.
  await page.goBack()
  await expect(page.getByRole('button', { name: '全屏', exact: true })).toBeVisible()
  await page.getByRole('button', { name: '录屏' }).click()
  await expect(page.getByText('开始录制')).toBeVisible()
  await page.getByRole('button', { name: '截图' }).click()
  await expect(page.getByText('截图已保存到系统相册')).toBeVisible()
  await button(page, '返回').click()

  await select(page, 2)
  await button(page, /^下载/).click()
  await expect(page.getByText('已保存2个到本地')).toBeVisible()
  await expect(page.getByText('已下载')).toHaveCount(2)

  sandbox.situation('dash cam sends slowly')
  await page.getByRole('tab', { name: '紧急' }).click()
  await select(page, 1)
  await button(page, /^下载/).click()
  // Matches 1% to 99%, so the download has begun and isn't complete when it is cancelled.
  await expect(topPage(page).getByText(/^[1-9]\d?%$/)).toBeVisible()
  await dialogButton(page, '取消').click()
  await expect(page.getByText('已取消下载')).toBeVisible()

  const countBefore = camera.recordings.length
  // The answer to the deletion can't be read, yet the rider must be told that it worked and
  // exactly one recording may be gone. The one ticked for the cancelled download is still
  // selected, so no select is needed here.
  sandbox.next({ path: `${CAMERA_PATH}/api/delete`, fault: 'malformed' })
  await button(page, '删除').click()
  await dialogButton(page, '确定').click()
  await expect(page.getByText('已删除')).toBeVisible()
  expect(camera.recordings).toHaveLength(countBefore - 1)

  await button(page, '返回').click()
  await button(page, '本地视频').click()
  // Leaving the camera's list for the local videos is enough to end playback.
  expect(camera.properties).toMatchObject({ recordStatus: 'OPEN', Playback: 'exit' })
  await recordings(page).first().click()
  await expect(page.getByRole('button', { name: '暂停' })).toBeVisible()
  await button(page, '返回').click()

  await select(page, 1)
  await snap(page, 'on the phone')
  const saved = page.waitForEvent('download')
  await button(page, /^下载/).click()
  expect((await saved).suggestedFilename()).toMatch(/^FILE.+F\.webm$/)
  await expect(button(page, '管理')).toBeVisible()
  await select(page, 1)
  await button(page, '删除').click()
  await dialogButton(page, '确定').click()
  // Two recordings were downloaded, the cancelled one left nothing behind and one has just been
  // deleted, which leaves one.
  await expect(recordings(page)).toHaveCount(1)

  const stored = await page.evaluate(() => JSON.stringify(localStorage))
  // Storage and console are searched together, as the hotspot's password may turn up in neither.
  expect([stored, ...logged].join()).not.toContain(HOTSPOT.password)
})

test.describe('on iOS', () => {
  test.use({
    phoneState: { ...trusting, os: 'ios', wifi: { network: 'home' }, faults: { wifiJoin: 'fails' } },
  })

  test('a failed join is mended in the settings, and a camera that goes off is noticed', async ({
    page,
    openPhone,
    sandbox,
  }) => {
    test.slow()
    sandbox.situation('dash cam with one lens')
    await openPhone('pages/dvr/index')
    await expect(page.getByText('当前Wi-Fi: Home-5G')).toBeVisible()
    await scanLabel(page)
    await expect(button(page, '取消等待')).toBeVisible()
    await snap(page, 'connecting')
    await dialogButton(page, '去设置').click()
    // Joining by hand in the phone's settings makes up for the join that failed; going back leads
    // to the app, which is still waiting.
    await page.getByRole('switch', { name: HOTSPOT.ssid }).click()
    await page.getByRole('dialog', { name: 'WLAN' }).getByRole('button', { name: '返回' }).click()

    await button(page, '点击进入历史视频').click()
    // An array checks number and order as well, so a tab for a second lens would fail here.
    await expect(page.getByRole('tab')).toHaveText(['前视频', '紧急'])
    await button(page, '设置').click()
    await button(page, '碰撞感应').click()
    await snap(page, 'collision sensing')
    await page.getByRole('radio', { name: '高' }).click()
    // Polled, because the choice reaches the camera by a request that may still be under way after
    // the click.
    await expect.poll(() => dashcam(sandbox.world).properties.gsr).toBe('HIGH')
    await button(page, '格式化存储卡').click()
    await dialogButton(page, '确认').click()
    await expect(page.getByText('格式化完成')).toBeVisible()
    await button(page, '返回').click()
    await expect(page.getByText('暂无文件')).toBeVisible()

    sandbox.situation('dash cam switched off')
    // Nothing is tapped once the camera is off, so the app has to notice by itself, which gets
    // more time than the usual wait.
    await expect(page.getByText('当前WIFI已断开')).toBeVisible({ timeout: 20_000 })
    await dialogButton(page, '确定').click()
    await expect(button(page, '未连接记录仪Wi-Fi')).toBeVisible()
    await expect(page.getByRole('alert')).toContainText(`${HOTSPOT.ssid} 可能未在录制`)
  })
})

test.describe('with a camera that takes two seconds to respond', () => {
  test.use({ phoneState: { ...trusting, wifi: { network: 'home' }, dashcamPing: 'slow' } })

  test('a rider gets connected', async ({ page, openPhone }) => {
    await openPhone('pages/dvr/index')
    await scanLabel(page)
    await expect(button(page, '取消等待')).toBeVisible()
    // Counts only because the button was seen before: a check for hidden alone would pass before
    // the waiting had even begun.
    await expect(button(page, '取消等待')).toBeHidden()
    await button(page, HOTSPOT.ssid).click()
    await expect(recordings(page).first()).toBeVisible()
  })
})

test('a camera that was left in playback records again once the app reaches it', async ({
  page,
  openPhone,
  sandbox,
}) => {
  const { properties } = dashcam(sandbox.world)
  properties.recordStatus = 'CLOSE'
  await openPhone('pages/dvr/index', { storage: knownCamera })
  // Nobody has tapped anything yet: opening the connect page with a known camera must be enough to
  // set it recording.
  await expect.poll(() => properties.recordStatus).toBe('OPEN')
  await button(page, HOTSPOT.ssid).click()
  await expect(recordings(page).first()).toBeVisible()

  // Six unreadable answers spoil the attempts to end playback long enough for the warning to
  // appear. Once they are used up, it must go away without the rider's help.
  sandbox.next({ path: `${CAMERA_PATH}/api/property`, fault: 'malformed', times: 6 })
  await button(page, '返回').click()
  await expect(page.getByRole('alert')).toContainText(`${HOTSPOT.ssid} 可能未在录制`)
  await snap(page, 'not recording')
  await expect(page.getByRole('alert')).toBeHidden()
  expect(properties.recordStatus).toBe('OPEN')
})

test('the camera records while the phone is locked, whichever page is above the recordings', async ({
  page,
  phone,
  openPhone,
  sandbox,
}) => {
  test.slow()
  const { properties } = dashcam(sandbox.world)
  const playback = { recordStatus: 'CLOSE', Playback: 'enter' }
  const recording = { recordStatus: 'OPEN', Playback: 'exit' }
  const expectCamera = (state: typeof playback) => expect.poll(() => properties).toMatchObject(state)
  const videoControl = page.getByRole('button', { name: '截图' })
  // Locks and unlocks the phone: expects playback on entry and recording while the app is away. It
  // returns while the switch back to playback may still be pending, so callers have to wait for
  // what they need.
  async function rideWithLockedPhone(): Promise<void> {
    await expectCamera(playback)
    await phone(({ leaveApp }) => leaveApp())
    await expectCamera(recording)
    // Armed only once the camera records, because ending playback uses the same path and would
    // otherwise take the delay.
    sandbox.next({ path: `${CAMERA_PATH}/api/property`, fault: 'late', ms: 1000 })
    await phone(({ returnToApp }) => returnToApp())
  }

  await openPhone('pages/dvr/deviceFiles', { storage: knownCamera })
  await expect(recordings(page).first()).toBeVisible()
  await rideWithLockedPhone()
  // Tapped while the camera's delayed answer may still be due, so the video has to wait for
  // playback by itself.
  await recordings(page).first().click()
  await expect(videoControl).toBeEnabled()
  await rideWithLockedPhone()
  await expect(videoControl).toBeEnabled()
  expect(properties).toMatchObject(playback)

  await button(page, '返回').click()
  await button(page, '设置').click()
  await expect(button(page, '格式化存储卡')).toBeVisible()
  await rideWithLockedPhone()
  await expectCamera(playback)
  // The settings are the only page left by now.
  await page.reload()
  await expect(button(page, '格式化存储卡')).toBeVisible()
  await rideWithLockedPhone()
  await button(page, '返回').click()
  // After the reload no recordings lie beneath the settings, so going back must end playback,
  // where before it would have led to the list.
  await expectCamera(recording)
})

test('an app that is killed during a download keeps no half file', async ({ page, openPhone }) => {
  await openPhone('pages/dvr/deviceFiles', { storage: knownCamera, situations: ['dash cam sends slowly'] })
  await select(page, 1)
  await button(page, /^下载/).click()
  await expect(topPage(page).getByText(/^[1-9]\d?%$/)).toBeVisible()
  // Stands for the kill: what the page held in memory is gone, and what it had stored remains.
  await page.reload()
  await expect(recordings(page).first()).toBeVisible()
  await button(page, '返回').click()
  await button(page, '本地视频').click()
  await expect(page.getByText('暂无文件')).toBeVisible()

  // The connect page is the only one left by now, and back still leads into the app.
  await button(page, '返回').click()
  await expect(button(page, '扫码连接')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/userCar/)
})

test.describe('on the Wi-Fi of another camera than the known one', () => {
  test.use({ phoneState: { ...trusting, wifi: { network: 'hotspot', hotspot: HOTSPOT.ssid } } })

  test('nothing is deleted on it without a question that names both', async ({
    page,
    openPhone,
    sandbox,
  }) => {
    const camera = dashcam(sandbox.world)
    const countBefore = camera.recordings.length
    // Copies the known session under another name, so the app remembers LF-DVR-1F0B while the
    // phone is on the hotspot of LF-DVR-7A3C. It is a function because knownCamera needs the
    // scene's origin.
    const storage = ({ origin }: Scene) => {
      const { lf_dvr_session } = knownCamera({ origin })
      return { lf_dvr_session: { ...lf_dvr_session, ssid: 'LF-DVR-1F0B' } }
    }
    const expectWarning = () => expect(page.getByRole('dialog')).toContainText(/LF-DVR-7A3C.*LF-DVR-1F0B/)

    await openPhone('pages/dvr/index', { storage })
    await button(page, '点击进入历史视频').click()
    await select(page, 1)
    await button(page, '删除').click()
    await expectWarning()
    await dialogButton(page, '取消').click()

    await button(page, '设置').click()
    for (const name of ['恢复出厂设置', '格式化存储卡']) {
      await button(page, name).click()
      await expectWarning()
      await snap(page, 'another camera')
      await dialogButton(page, '取消').click()
    }
    // Three questions were cancelled by now, one for a recording and two in the settings, and none
    // may have cost a recording.
    expect(camera.recordings).toHaveLength(countBefore)

    // The question warns but doesn't forbid: once confirmed, formatting empties the camera that
    // the phone is connected to.
    await button(page, '格式化存储卡').click()
    await dialogButton(page, '确认').click()
    await expect(page.getByText('格式化完成')).toBeVisible()
    expect(camera.recordings).toEqual([])
  })
})
