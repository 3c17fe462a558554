/*
 * Checks the way to a connection: reading the QR code, cleaning the network name, joining the
 * Wi-Fi on either system and waiting for the firmware to answer. The plugin's methods are replaced
 * by ones that answer, fail or hang, and fake timers let `timed` check to the millisecond when an
 * attempt gives up.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { simulation } from '@/kit/devices/simulation'
import { Cancelled } from '@/kit/failure'
import '@/kit/feedback/dialogs'
import { closeLayer } from '@/kit/pages'
import { failedPing } from '../bridge/network'
import { maskSecret } from '../log'
import { createConnectionScope } from '../scope'
import { givePlugin, never, SERVER, useNewPhone } from '../testPlugin'
import { connectOnAndroid, establishDvrConnection } from './establish'
import { askForRemedy } from './failureDialog'
import { NO_LOCAL_NETWORK, waitFwReady } from './firmware'
import { parseDvrQr } from './qr'
import { normalizeSsid } from './wifi'

const TARGET = { ssid: 'DVR', password: 'secret', serverUrl: SERVER }
const READY = { ok: true, code: 0, fwVersion: 'V1' }

useNewPhone()
beforeEach(() => void vi.useFakeTimers())

/** Lets the time pass until the promise settles, and adds how long that took. */
async function timed<T extends object>(promise: Promise<T>): Promise<T & { ms: number }> {
  const startedAt = Date.now()
  // The time is taken as the promise settles, because the call below goes on until no timer is
  // left and moves the clock further.
  const settled = promise.then((result) => ({ ...result, ms: Date.now() - startedAt }))
  await vi.runAllTimersAsync()
  return settled
}

// A plus becomes a space, later equals and question marks stay in the value, and a percent sign
// that starts no valid escape is kept. `server_url` wins over `serverUrl` unless it is empty.
test.each([
  [
    'ssid=My+Cam&password=a=b&serverUrl=http://a//',
    { ssid: 'My Cam', password: 'a=b', serverUrl: 'http://a' },
  ],
  ['x://y?ssid=a?b&password=100%', { ssid: 'a?b', password: '100%', serverUrl: '' }],
  ['server_url=http%3A%2F%2Fa&serverUrl=http://b', { serverUrl: 'http://a' }],
  ['server_url=&serverUrl=http://b', { serverUrl: 'http://b' }],
])('reads the code %s', (code, target) => {
  expect(parseDvrQr(code)).toMatchObject(target)
  expect(parseDvrQr('https://example.com/?password=1')).toBeUndefined()
})

test('network names are cleaned and secrets masked', () => {
  expect(['"DVR"', '<unknown ssid>', 'UNKNOWN', undefined].map(normalizeSsid)).toEqual(['DVR', '', '', ''])
  // Twenty characters give six stars, so the mask doesn't show how long the secret is.
  expect(['', 'ab', 'abcd', 'a'.repeat(20)].map(maskSecret)).toEqual(['', '**', 'a**d', 'a******a'])
})

describe('on Android', () => {
  // Android tells an app the name of the Wi-Fi only with the location permission.
  beforeEach(() => void (simulation.permissions.location = 'granted'))

  test.each([
    ['"Home"', { ok: false, message: '请在系统 Wi-Fi 设置中连接 DVR' }],
    ['<unknown ssid>', { ok: true }],
  ])('a failed join with the phone on %s', async (ssid, result) => {
    // The camera answers the ping in both cases, so the name alone makes the difference: Home
    // shows that the phone is elsewhere, while an unreadable name doesn't rule the camera out.
    givePlugin({
      connectWifi: () => ({ ok: false }),
      getCurrentSsid: () => ({ ssid }),
      pingFwVersion: () => READY,
    })
    expect(await timed(connectOnAndroid(TARGET, createConnectionScope(), () => {}))).toMatchObject(result)
  })

  test.each([
    ['a silent camera', {}, 8000],
    ['a refused local network', { errorCode: -7001 }, 0],
  ])('waiting for %s ends in time', async (_, ping, ms) => {
    givePlugin({ pingFwVersion: () => ping })
    // Silence is given the whole 8 s, but a refusal ends the wait at once, without another try.
    expect(await timed(waitFwReady(SERVER))).toMatchObject({ ok: false, ms })
  })
})

describe('on iOS', () => {
  beforeEach(() => void (simulation.os = 'ios'))

  test('a join that never reports ends when the phone is seen on the hotspot', async () => {
    const joinedAt = Date.now() + 1000
    // The phone changes networks at 1000 ms while the join itself stays pending, so only looking
    // at the name can end the attempt, here 50 ms later.
    const getCurrentSsid = () => ({ ssid: Date.now() < joinedAt ? 'Home' : 'DVR' })
    givePlugin({ connectWifi: never, getCurrentSsid, pingFwVersion: () => READY })
    expect(await timed(establishDvrConnection(TARGET))).toMatchObject({ ok: true, ms: 1050 })
  })

  test('another network fails after the route wait', async () => {
    // The ping would succeed here, so a good reply must not outweigh the name of another network.
    givePlugin({ getCurrentSsid: () => ({ ssid: 'Home' }), pingFwVersion: () => READY })
    const result = await timed(establishDvrConnection(TARGET, { joinWifi: false }))
    expect(result).toMatchObject({ errorCode: 'DVR_WRONG_WIFI', ms: 2500 })
  })

  test('a cancel rejects and drops the join', async () => {
    const cancelPendingWifiConnection = vi.fn()
    givePlugin({ connectWifi: never, cancelPendingWifiConnection })
    const scope = createConnectionScope()
    const attempt = establishDvrConnection(TARGET, { scope })
    // Gives the attempt time to reach the join that never ends, so that the cancel has a pending
    // one to drop.
    await vi.advanceTimersByTimeAsync(500)
    scope.cancel()
    await expect(attempt).rejects.toBeInstanceOf(Cancelled)
    expect(cancelPendingWifiConnection).toHaveBeenCalledOnce()
  })

  test('going back from a failure neither tries again nor opens the settings', async () => {
    const remedy = askForRemedy({ ...failedPing(''), errorCode: NO_LOCAL_NETWORK }, 'DVR')
    // Tried again until there is a layer to close, since the dialog may not be open yet.
    await vi.waitFor(() => expect(closeLayer()).toBe(true))
    expect(await remedy).toBeUndefined()
  })

  // Each case has its own limit. An `ok` without a version isn't enough and is waited on for 8 s,
  // and a binding that hangs fails after 1 s with its own message, before the ping's 4.5 s could
  // count.
  test.each([
    ['an open permission prompt', { pingFwVersion: () => ({ permissionPending: 1 }) }, { ms: 20_000 }],
    [
      'no firmware version',
      { pingFwVersion: () => ({ ok: true }) },
      { message: '记录仪未返回有效固件信息', ms: 8000 },
    ],
    ['a ping that hangs', { pingFwVersion: never }, { errorCode: 'DVR_BRIDGE_TIMEOUT', ms: 4500 }],
    [
      'a binding that hangs',
      { pingFwVersion: never, bindActiveWifi: never },
      { message: '网络准备响应超时，请重试', ms: 1000 },
    ],
  ])('the firmware wait with %s', async (_, methods, result) => {
    givePlugin(methods)
    // The longer wait is allowed in all four cases, but only the open prompt uses it up.
    expect(await timed(waitFwReady(SERVER, { permissionWaitMs: 20_000 }))).toMatchObject({
      ok: false,
      ...result,
    })
  })
})
