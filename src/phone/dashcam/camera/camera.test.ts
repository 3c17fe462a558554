/*
 * Checks the dash cam's stored session, its heartbeat and the switches between playback and
 * recording, with a fake plugin as the phone's native side. The plugin's methods read the tests'
 * variables at call time, so a test can move the phone to another network or silence the camera
 * midway. Pings and repeated exits run on fake timers, so time passes only where a test advances
 * it. The heartbeat and the playback switches keep module state between calls, which is why two of
 * the groups end with a stop or an exit.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { asRecord, asText, parseJson } from '@/kit/data'
import { delay } from '@/kit/delay'
import { phoneStorage } from '@/kit/storage'
import { coverApp } from '@/kit/system'
import { CONNECT, useDvrStore } from '../store'
import { givePlugin, SERVER, useNewPhone } from '../testPlugin'
import {
  onDvrHeartbeat,
  pauseDvrHeartbeat,
  resumeDvrHeartbeat,
  startDvrHeartbeat,
  stopDvrHeartbeat,
} from './heartbeat'
import { ensureRecording, enterPlaybackList, exitPlaybackList } from './playbackMode'

useNewPhone()
beforeEach(() => void vi.useFakeTimers())

test('the session survives a launch, with its password outside the record', () => {
  useDvrStore().setSession({ ssid: 'DVR', password: 'secret', serverUrl: SERVER })
  useDvrStore().connectStatus = CONNECT.CONNECTED
  expect(JSON.stringify(phoneStorage.get('lf_dvr_session'))).not.toContain('secret')

  // A new Pinia has no state in memory, so the name and password found next must come from
  // storage. The connection status isn't taken over.
  setActivePinia(createPinia())
  expect(useDvrStore()).toMatchObject({ wifiName: 'DVR', password: 'secret', isConnected: false })
})

test.each([
  [true, ''],
  [false, 'DVR'],
])('after a logout (by choice: %s), the open app knows the dash cam "%s"', (isByChoice, ssid) => {
  useDvrStore().setSession({ ssid: 'DVR', serverUrl: SERVER })
  bus.emit('USER_LOGIN_OUT', undefined, isByChoice)
  expect(useDvrStore().ssid).toBe(ssid)
})

describe('the heartbeat', () => {
  beforeEach(() => useDvrStore().setSession({ ssid: 'DVR', serverUrl: SERVER }))
  // The run and its pause depth belong to the module, not to the store, and a stop clears both for
  // the next test.
  afterEach(() => stopDvrHeartbeat())

  test.each([
    [CONNECT.CONNECTED, CONNECT.DISCONNECTED],
    [CONNECT.CONNECTING, CONNECT.CONNECTING],
  ])('three misses take the status from %i to %i; paused ticks are none', async (before, after) => {
    const onLost = vi.fn()
    // Subscribing returns the function that unsubscribes, so the listener doesn't outlive its
    // test.
    onTestFinished(onDvrHeartbeat('disconnected', onLost))
    givePlugin({ pingFwVersion: () => ({ ok: false }) })
    useDvrStore().connectStatus = before
    startDvrHeartbeat()
    // The beats at 0 and 3 s make two misses, one short of a loss.
    await vi.advanceTimersByTimeAsync(3000)
    pauseDvrHeartbeat()
    await vi.advanceTimersByTimeAsync(9000)
    expect(onLost).not.toHaveBeenCalled()

    resumeDvrHeartbeat()
    // The beats resume at 15 s with the third miss, which reports the loss and sets the count back
    // to 0. Those at 18 and 21 s bring it only to 2, so the event comes once.
    await vi.advanceTimersByTimeAsync(9000)
    expect(onLost).toHaveBeenCalledOnce()
    expect(useDvrStore().connectStatus).toBe(after)
  })

  test.each([
    ['nothing', () => {}, true],
    ['a stop', () => stopDvrHeartbeat(), false],
    ['a change of camera', () => useDvrStore().setSession({ ssid: 'another' }), false],
  ])('a late beat after %s', async (_, meanwhile, counts) => {
    givePlugin({ pingFwVersion: () => delay(1000).then(() => ({ ok: true, fwVersion: 'V1' })) })
    startDvrHeartbeat()
    meanwhile()
    // The reply comes at 1000 ms, and 1500 ms is still before the next beat at 3000 ms, so only
    // the late reply can set the status. After a stop its run is no longer the current one; after
    // a change of camera the name differs from the one read before the ping.
    await vi.advanceTimersByTimeAsync(1500)
    expect(useDvrStore().isConnected).toBe(counts)
  })
})

test('a camera that may have missed the end of its playback is told again', async () => {
  const sent: string[] = []
  let lostValue = 'exit'
  givePlugin({
    httpRequest({ body }) {
      const value = asText(asRecord(parseJson(asText(body))).value)
      sent.push(value)
      return { ok: value !== lostValue, body: { code: 0 } }
    },
  })
  await exitPlaybackList(SERVER, { force: true })
  lostValue = ''
  // OPEN was answered but the exit before it was lost, so the camera isn't noted as recording and
  // both go out again. The second call finds it noted and sends nothing.
  await ensureRecording(SERVER)
  await ensureRecording(SERVER)
  expect(sent).toEqual(['exit', 'OPEN', 'exit', 'OPEN'])
})

describe('a camera whose Wi-Fi is lost during playback', () => {
  const sent: string[] = []
  let ssid = ''
  let isOnWifi = true
  let isAnswering = true
  async function spendMinuteOn(network: string): Promise<string[]> {
    ssid = network
    await vi.advanceTimersByTimeAsync(60_000)
    // Empties the shared array too, so that each minute is judged by its own requests.
    return sent.splice(0)
  }

  beforeEach(async () => {
    givePlugin({
      getCurrentSsid: () => ({ ssid }),
      bindActiveWifi: () => ({ success: isOnWifi }),
      httpRequest({ body }) {
        sent.push(asText(asRecord(parseJson(asText(body))).value))
        // Requests are noted above even when they fail here, so a list of sent values doesn't mean
        // that the camera got them.
        return { ok: isAnswering && ssid === 'DVR', body: { code: 0 } }
      },
    })
    useDvrStore().setSession({ ssid: 'DVR', serverUrl: SERVER })
    ssid = 'DVR'
    isOnWifi = isAnswering = true
    // Entering on the camera's own Wi-Fi notes it in `playbackCamera`, which the repeats after an
    // unanswered exit depend on.
    await enterPlaybackList(SERVER)
    sent.length = 0
    ssid = 'Home'
  })
  afterEach(() => exitPlaybackList(SERVER))

  test('records once the phone is back, though locked, and plays on when it is unlocked', async () => {
    const unlock = coverApp()
    // Covering the app asks for the exit at once, without an answer. The checks every 5 s then
    // read another network's name and send nothing.
    expect(await spendMinuteOn('Home')).toEqual(['exit', 'OPEN'])
    expect(useDvrStore().playbackCamera).toBe('DVR')
    // The first check that reads DVR sends the pair again. Its answer clears `playbackCamera`,
    // which ends the repeats.
    expect(await spendMinuteOn('DVR')).toEqual(['exit', 'OPEN'])
    expect(useDvrStore().playbackCamera).toBeUndefined()
    unlock()
    // A repeated exit doesn't go through `exitPlaybackList`, so the app still counts as paused in
    // playback and enters again when it shows.
    expect(await spendMinuteOn('DVR')).toEqual(['CLOSE', 'enter'])
  })

  test.each([
    ['a logout', () => useDvrStore().reset(), []],
    ['another look at its recordings', () => enterPlaybackList(SERVER), ['CLOSE', 'enter']],
  ])("isn't told to record after %s", async (_, meanwhile, told) => {
    await exitPlaybackList(SERVER)
    sent.length = 0
    // The unanswered exit has left a loop waiting out its 5 s. A new enter becomes the latest
    // switch, so the loop gives up when it wakes and only the enter's own values are sent.
    void meanwhile()
    expect(await spendMinuteOn('DVR')).toEqual(told)
  })

  test.each([
    ['every 5 s on a Wi-Fi whose name is unknown', true, 12],
    ['not at all on mobile data', false, 0],
  ])('is asked %s, however often its pages asked', async (_, isOn, count) => {
    // Each call starts a loop of its own, but a loop whose exit is no longer the latest switch
    // ends without sending.
    for (let asked = 0; asked < 3; asked++) await exitPlaybackList(SERVER, { force: true })
    sent.length = 0
    isOnWifi = isOn
    // With no name to read, binding to the Wi-Fi decides whether to send. One repeat at 5, 10 and
    // so on up to 60 s makes 12.
    expect((await spendMinuteOn('')).filter((value) => value === 'OPEN')).toHaveLength(count)
  })

  test.each([
    ['records on when the phone is unlocked far from it', '', undefined],
    ['may have stopped when the phone is unlocked beside it, though its replies are late', 'DVR', 'DVR'],
  ])('%s', async (_, network, playbackCamera) => {
    ssid = 'DVR'
    const unlock = coverApp()
    // The exit is answered here and clears `playbackCamera`, so only the enter after the unlock
    // can set it again.
    await spendMinuteOn('DVR')
    isAnswering = false
    isOnWifi = network !== ''
    ssid = network
    unlock()
    await spendMinuteOn(network)
    expect(useDvrStore().playbackCamera).toBe(playbackCamera)
  })
})

test.each([1, 2])(
  'a camera is known by its own name, though the phone is on its Wi-Fi only from request %i on',
  async (joinedAt) => {
    let ssid = 'Home'
    let requests = 0
    givePlugin({
      getCurrentSsid: () => ({ ssid }),
      httpRequest() {
        // The first request is CLOSE, the second `enter`. With 2, the first name read is Home and
        // CLOSE fails, so the answered second step must make the code read the name again;
        // otherwise the camera would be noted as Home.
        if (++requests === joinedAt) ssid = 'DVR'
        return { ok: ssid === 'DVR', body: { code: 0 } }
      },
    })
    const dvr = useDvrStore()
    dvr.setSession({ ssid: 'DVR', serverUrl: SERVER })
    await enterPlaybackList(SERVER)
    expect(dvr.playbackCamera).toBe('DVR')
    await exitPlaybackList(SERVER)
    expect(dvr.playbackCamera).toBeUndefined()
  },
)

test('the camera gets the switches in order, and an unsupported Playback is asked for once', async () => {
  const sent: string[] = []
  let knowsPlayback = true
  givePlugin({
    async httpRequest({ body }) {
      const { key, value } = asRecord(parseJson(asText(body)))
      await delay(500)
      sent.push(asText(value))
      return { ok: true, body: { code: key === 'Playback' && !knowsPlayback ? '703' : 0 } }
    },
  })
  async function visit(...more: (typeof enterPlaybackList)[]): Promise<string[]> {
    const steps = [enterPlaybackList, enterPlaybackList, exitPlaybackList, ...more]
    // The steps are asked for together, without waiting for each other, so the order of the
    // requests rests on the queue in the module. The second enter is skipped as already active,
    // which still counts as ok.
    const switches = Promise.all(steps.map((step) => step(SERVER)))
    await vi.runAllTimersAsync()
    expect((await switches).every(({ ok }) => ok)).toBe(true)
    return sent.splice(0)
  }

  const once = ['CLOSE', 'enter', 'exit', 'OPEN']
  expect(await visit(enterPlaybackList, exitPlaybackList)).toEqual([...once, ...once])
  knowsPlayback = false
  // The 703 in reply to `enter` marks the property as unsupported, so this visit's exit sends OPEN
  // alone and the next visit leaves out both Playback values. The switches stay ok because
  // `recordStatus` alone decides that.
  expect(await visit()).toEqual(['CLOSE', 'enter', 'OPEN'])
  expect(await visit()).toEqual(['CLOSE', 'OPEN'])
})

test('a camera is put back to recording until it has confirmed that since its last playback', async () => {
  let isReached = true
  let ssid = ''
  const opened = vi.fn()
  givePlugin({
    getCurrentSsid: () => ({ ssid }),
    httpRequest({ body }) {
      if (asRecord(parseJson(asText(body))).value === 'OPEN') opened()
      return { ok: isReached, body: { code: 0 } }
    },
  })
  async function expectRequests(requests: number): Promise<void> {
    await ensureRecording(SERVER)
    expect(opened).toHaveBeenCalledTimes(requests)
    opened.mockClear()
  }

  useDvrStore().setSession({ ssid: 'DVR', serverUrl: SERVER })
  isReached = false
  await expectRequests(1)
  isReached = true
  await expectRequests(1)
  await expectRequests(0)

  await enterPlaybackList(SERVER)
  isReached = false
  await exitPlaybackList(SERVER)
  // Drops the OPEN of the failed exit from the count. No time passes in this test, so the 5 s
  // repeats don't add any either.
  opened.mockClear()
  await expectRequests(1)
  isReached = true
  await expectRequests(1)

  // The phone's network name is still empty, so the session's new name stands for the camera and
  // no longer matches the confirmed one.
  useDvrStore().setSession({ ssid: 'another' })
  await expectRequests(1)
  ssid = 'a third, at the same address'
  await expectRequests(1)
  await expectRequests(0)

  ssid = 'another'
  // The check is still reading the network name when the enter marks playback as active. It has to
  // look at that mark after the read, or its OPEN would end the playback just begun.
  const check = ensureRecording(SERVER)
  await enterPlaybackList(SERVER)
  await check
  expect(opened).not.toHaveBeenCalled()
})
