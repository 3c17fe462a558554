/*
 * Runs the stores together against a mocked `request`, while file access and the page helpers are
 * mocked as well. Answers are looked up by path in `data`, so a test changes what the back-end
 * says by changing an entry. startApp builds new stores over the same phone storage, which amounts
 * to a new launch. Timers are fake, so delays and polling passes move on only when a test advances
 * the clock.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { delay } from '@/kit/delay'
import { phoneStorage } from '@/kit/storage'
import { openProtectedStorage } from '@/kit/storage/protected'
import { BaseUrl } from '@/phone/core/baseUrl'
import { type ApiEnvelope, type RequestOptions, UserUtil } from '@/phone/core/http'
import { useLiveDataStore } from './liveData'
import { usePicturesStore } from './pictures'
import { usePollingStore } from './polling'
import { useTerminalStore } from './terminal'
import { useUnreadStore } from './unread'
import { useUpgradesStore } from './upgrades'
import { useVehicleStore } from './vehicle'

/**
 * vi.mock calls are moved above the imports, so the function that their factory uses has to be
 * created by vi.hoisted to exist by then.
 */
const request = vi.hoisted(() => vi.fn<(options: RequestOptions) => Promise<ApiEnvelope>>())
// Only `request` is replaced. UserUtil and the other members stay real, so logins and the cache
// work as in the app.
vi.mock('@/phone/core/http', async (load) => ({ ...(await load<object>()), request }))
vi.mock('@/phone/core/cachedFile', () => ({ getCachedFile: async (url: string) => `_doc/${url}` }))
// Each picture measures 300 by 200, hence the ratio of 1.5 expected below. The data URL repeats
// the path, which shows what was converted.
vi.mock('@/kit/files', () => ({
  pictureInfo: async () => ({ width: 300, height: 200 }),
  toDataUrl: async (path: string) => `data:${path}`,
}))
vi.mock('@/kit/pages')

/**
 * All fields derive from the two arguments: car('red', '1') has VIN-red, m1 and red.png, so an
 * expectation shows at once whose data it found.
 */
const car = (colour: string, number: string) => ({
  carUuid: colour,
  carVin: `VIN-${colour}`,
  terminalId: number,
  carModelId: `m${number}`,
  carAppearanceUrls: `${colour}.png`,
})
const red = car('red', '1')
const blue = car('blue', '2')

/** What the back-end has to say, by path; a path without an answer says nothing of use. */
let data: Record<string, unknown>
/**
 * Reads `data` when the answer is given, not when the question is asked. A held request therefore
 * gets what the entry says at its release.
 */
const answer = (url: string): ApiEnvelope => ({ code: 200, message: '', data: data[url] })
/**
 * Paths in the order they were sent, with repeats.
 */
const asked = () => request.mock.calls.map(([{ url }]) => url)

/** The next request stays open until its answer is let go. */
function holdNext(): () => Promise<void> {
  // Does nothing until a request has come in, so the answer can be let go only after the question
  // was sent.
  let release = () => {}
  request.mockImplementationOnce(
    ({ url }) => new Promise((resolve) => (release = () => resolve(answer(url)))),
  )
  return async () => {
    release()
    // Advancing by 0 ms lets the pending promise callbacks run, so the store has handled the
    // answer before the test goes on.
    await vi.advanceTimersByTimeAsync(0)
  }
}

const logIn = (userId = '7') => UserUtil.save({ userId, SHIRO_SESSION_ID: `token of ${userId}` })

/**
 * Assigned anew by startApp, so a member taken out before a restart still belongs to the old
 * store.
 */
let liveData: ReturnType<typeof useLiveDataStore>
let pictures: ReturnType<typeof usePicturesStore>
let polling: ReturnType<typeof usePollingStore>
let terminal: ReturnType<typeof useTerminalStore>
let unread: ReturnType<typeof useUnreadStore>
let upgrades: ReturnType<typeof useUpgradesStore>
let vehicle: ReturnType<typeof useVehicleStore>

function startApp(): void {
  // With a new Pinia each store runs its setup again: what was only in memory is gone, and what
  // was saved remains.
  setActivePinia(createPinia())
  liveData = useLiveDataStore()
  pictures = usePicturesStore()
  polling = usePollingStore()
  terminal = useTerminalStore()
  unread = useUnreadStore()
  upgrades = useUpgradesStore()
  vehicle = useVehicleStore()
}

/** The members of all stores. */
const state = () => ({ ...vehicle, ...liveData, ...terminal, ...upgrades, ...pictures, ...unread })

beforeEach(async () => {
  vi.useFakeTimers()
  phoneStorage.clear()
  // Numbers come as text here, such as '30' and '62', and the tests expect them as 30 and 62.
  // There is no vehicle list, so a test that looks one up adds it first.
  data = {
    [BaseUrl.carDetailInfo]: { carUuid: 'red', webServiceResidue: '30' },
    [BaseUrl.modelQueryCarModelExtendg]: { modelId: 'm1', unlock4g: '1' },
    [BaseUrl.getRealTimeDataByVins]: [{ carUuid: 'red', openStatusVal: 1, oilPercentageTag: '62' }],
    [BaseUrl.getTerParamValList]: [{ terminalId: 1, paramCodeToValMap: { SENSOR_UNLOCK_FUNC: '1' } }],
    [BaseUrl.queryUnreadAlarmState]: 3,
  }
  // mockReset also drops one-time answers that an earlier test left unused.
  request.mockReset().mockImplementation(async ({ url }) => answer(url))
  await openProtectedStorage()
  logIn()
  startApp()
})

describe('the polling loop', () => {
  // In sending order: beginPass asks for the live data, then finishPass for the equipment and the
  // three unread counts.
  const pass = [
    BaseUrl.getRealTimeDataByVins,
    BaseUrl.queryPartsList,
    BaseUrl.getTerParamValList,
    BaseUrl.queryUnreadAlarmState,
    BaseUrl.getMsgUnreadState,
    BaseUrl.feedbackUnReadCount,
  ]

  it('asks for all that is live every three seconds, with one timer however often it is started', async () => {
    vehicle.setCarBaseInfo(red)
    // The polling store's watcher hasn't run yet when this records red as polled. It then finds
    // nothing new and adds no requests of its own.
    polling.loopGetData()
    // From here on every request fails, which must not stop the loop.
    request.mockRejectedValue({ code: 300, message: 'offline' })
    await vi.advanceTimersByTimeAsync(2000)
    polling.loopGetData()
    expect(vi.getTimerCount()).toBe(1)
    expect(asked()).toEqual([...pass, ...pass])
    // The second start at 2000 ms cleared the first timer. Had that one survived, it would have
    // fired 1000 ms into this wait and made 18 requests too early.
    await vi.advanceTimersByTimeAsync(2999)
    expect(asked()).toHaveLength(12)
    await vi.advanceTimersByTimeAsync(1)
    expect(asked()).toHaveLength(18)
  })

  it('sends nothing while the app is hidden or nobody is logged in, and needs no restart', async () => {
    polling.appShow = false
    // Sends nothing, but still sets the timer. That is why the loop picks up later without being
    // started again.
    polling.loopGetData()
    vehicle.setCarBaseInfo(red)
    await vi.advanceTimersByTimeAsync(3000)
    vehicle.setCarBaseInfo({})
    UserUtil.save()
    // The app is visible now but nobody is logged in, so the second condition is tested by itself.
    polling.appShow = true
    await vi.advanceTimersByTimeAsync(3000)
    expect(asked()).toEqual([])
    logIn()
    await vi.advanceTimersByTimeAsync(3000)
    // The unread counts need only a login, so these three are asked for even without a vehicle.
    expect(asked()).toHaveLength(3)
  })
})

it('asks for the live data of a vehicle that has yet to be looked up before a screen is drawn', async () => {
  data[BaseUrl.getCarList] = { list: [red] }
  request.mockImplementation(async ({ url }) => delay(100).then(() => answer(url)))
  polling.loopGetData()
  void vehicle.getCurrCarInfo()
  // Notes the requests at the moment the wait ends. A look after the 300 ms would also count those
  // that were sent too late.
  const askedBefore = liveData.waitBriefly().then(asked)
  await vi.advanceTimersByTimeAsync(300)
  expect(await askedBefore).toContain(BaseUrl.getRealTimeDataByVins)
})

it('lets what can follow wait for the launch’s live data, but only for a moment', async () => {
  vehicle.setCarBaseInfo(red)
  request.mockImplementation(async ({ url }) => delay(5000).then(() => answer(url)))
  polling.loopGetData()
  const followed = vi.fn()
  void liveData.afterFirstPaint().then(followed)
  // Nothing may follow at 400 ms and it must have by 600 ms, long before the answer is due at 5000
  // ms.
  await vi.advanceTimersByTimeAsync(400)
  expect(followed).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(200)
  expect(followed).toHaveBeenCalled()
})

it('holds back no screen after the first one, such as the one that follows a login', async () => {
  UserUtil.save()
  // This wait counts as the first screen, although nobody is logged in. The one after the login
  // must then end without the clock moving.
  await liveData.waitBriefly()
  logIn()
  const drawn = vi.fn()
  void liveData.waitBriefly().then(drawn)
  await vi.advanceTimersByTimeAsync(0)
  expect(drawn).toHaveBeenCalled()
})

it('asks for nothing twice when the launch and the first page start together', async () => {
  data[BaseUrl.getCarList] = { list: [red] }
  void vehicle.getCurrCarInfo()
  polling.loopGetData()
  await vi.advanceTimersByTimeAsync(300)
  // The launch sent its requests 300 ms ago, which is within the 3000 ms allowed, so these two
  // calls share them.
  await vehicle.getCurrCarInfo({ maxAgeMs: 3000 })
  await terminal.getTerParamVal({ maxAgeMs: 3000 })
  // The next check would also pass if nothing had been asked, so this makes sure that something
  // was.
  expect(asked()).toContain(BaseUrl.getTerParamValList)
  expect(asked()).toEqual([...new Set(asked())])
})

it('asks for the vehicle again although the phone’s clock was put back', async () => {
  data[BaseUrl.getCarList] = { list: [red] }
  await vehicle.getCurrCarInfo()
  // One hour back makes the age of the first request about -3,600,000 ms. sharedRequest compares
  // the absolute value; a negative age would pass for recent and leave the old 30 in place.
  vi.setSystemTime(Date.now() - 3_600_000)
  data[BaseUrl.carDetailInfo] = { carUuid: 'red', webServiceResidue: '365' }
  await vehicle.getCurrCarInfo()
  expect(vehicle.carDetailInfo.webServiceResidue).toBe(365)
})

it('calls the vehicle unreachable while the back-end stays silent, and keeps its last data', async () => {
  vehicle.setCarBaseInfo(red)
  await liveData.getCurrCarRealTimeData()
  // A promise that never settles is silence, unlike a rejection, which would be an answer of
  // sorts.
  request.mockImplementation(() => new Promise(() => {}))
  polling.loopGetData()
  await vi.advanceTimersByTimeAsync(3000)
  // One silent period isn't enough. The vehicle counts as unreachable after the second, at 6000
  // ms.
  expect(liveData.isUnreachable).toBe(false)
  await vi.advanceTimersByTimeAsync(3000)
  expect(liveData).toMatchObject({ isUnreachable: true, carRealTimeData: { oilPercentageTag: 62 } })
  request.mockImplementation(async ({ url }) => answer(url))
  await vi.advanceTimersByTimeAsync(3000)
  expect(liveData.isUnreachable).toBe(false)
})

it.each([
  ['drops a vehicle that was unbound on another phone', [blue], 'blue'],
  ['keeps one that only stopped reporting, whichever the other phone made current', [blue, red], 'red'],
])('while the app is open, %s', async (_, list, expected) => {
  await vehicle.updateCurrCarInfo(red)
  polling.loopGetData()
  // Live data has to arrive first, since the polling store doubts only a vehicle that has reported
  // and then stopped.
  await vi.advanceTimersByTimeAsync(3000)
  Object.assign(data, { [BaseUrl.getCarList]: { list }, [BaseUrl.getRealTimeDataByVins]: [] })
  // Four periods leave time for the vehicle to become unreachable and for a later pass to check
  // its binding.
  await vi.advanceTimersByTimeAsync(12_000)
  expect(vehicle.carBaseInfo.carUuid).toBe(expected)
})

it('asks for the remote tasks again until an answer comes, since a widget’s action waits for it', async () => {
  vehicle.setCarBaseInfo(red)
  // Only the first request fails. queryTaskData passes the error on, hence the catch below, and
  // notes the failure for the polling loop.
  request.mockRejectedValueOnce({ code: 500, message: 'busy' })
  await terminal.queryTaskData().catch(() => {})
  polling.loopGetData()
  await vi.advanceTimersByTimeAsync(6000)
  expect(terminal.taskDataSetted).toBe(true)
  // The failed request and one repeat. The answer clears taskDataFailed, so the later passes don't
  // ask again.
  expect(asked().filter((url) => url === BaseUrl.queryLastTaskListByTaskParamCode)).toHaveLength(2)
})

describe('the last run', () => {
  it('is on the screen before the first answer, and each vehicle comes back with its own records', async () => {
    await vehicle.updateCurrCarInfo(red)
    upgrades.skipUpgradeVersion({ taskId: 't1', skip: true })

    startApp()
    vehicle.initAppData()
    // Nothing is awaited between the restart and this check, so these values can only come from
    // storage.
    expect(state()).toMatchObject({
      appDataInited: true,
      carBaseInfo: { ...red, userCarUseState: 1, webServiceDateStr: '' },
      carDetailInfo: { webServiceResidue: 30 },
      carModalConfig: { unlock4g: true },
      carRealTimeData: { oilPercentageTag: 62 },
      otaExclude: { t1: true },
      currentCarImgInfo: { ratio: 1.5, currentCarImg: 'red.png' },
      currentCarImgNative: '_doc/red.png',
      currentCarImgBase64: 'data:_doc/red.png',
    })

    // Parameters aren't saved, so they have to be requested after a restart.
    await terminal.getTerParamVal()
    expect(terminal.inductionUnlockStatus).toBe(true)
    // Blue has no records yet. Red's must be gone at once, and the unlock status goes back to null
    // for unknown, not to false.
    vehicle.setCarBaseInfo(blue)
    expect(state()).toMatchObject({
      carRealTimeData: {},
      carModalConfig: {},
      otaExclude: {},
      currentCarImgNative: '',
      terParam: {},
      terParamSetted: false,
      inductionUnlockStatus: null,
    })
    vehicle.setCarBaseInfo(red)
    // Red's record is read back from storage, again without waiting for a request.
    expect(liveData.carRealTimeData.oilPercentageTag).toBe(62)
  })

  it('leaves the storage alone while nothing changes', async () => {
    await vehicle.updateCurrCarInfo(red)
    await liveData.getCurrCarRealTimeData()
    // Spied on only now, because the first round does write. The second brings the same values and
    // must not.
    const write = vi.spyOn(Storage.prototype, 'setItem')
    await vehicle.updateCurrCarInfo(red)
    await liveData.getCurrCarRealTimeData()
    expect(write).not.toHaveBeenCalled()
  })

  it('ends with a logout, which forgets the current vehicle and keeps its records', async () => {
    await vehicle.updateCurrCarInfo(red)
    await unread.getCurrCarAlarmMsg()
    // The alarm count is 3 by now. A second request is left open across the logout, and its answer
    // must not bring the 3 back.
    const answerLate = holdNext()
    void unread.getCurrCarAlarmMsg()
    UserUtil.save()
    vehicle.resetAppData()
    await answerLate()
    expect(state()).toMatchObject({ carBaseInfo: {}, carDetailInfo: {}, currentCarImg: '', messageNum: 0 })
    // The keys begin with the rider's id. Only the pointer to the current vehicle is emptied,
    // while red's own record stays for the next login.
    expect(phoneStorage.get('home/7/currCarUuid')).toBe('')
    expect(phoneStorage.get('home/7/red/carBaseInfo')).toMatchObject(red)
  })
})

describe('a late answer', () => {
  it.each([
    ['after a logout', () => (UserUtil.save(), vehicle.resetAppData())],
    ['after another rider came', () => (vehicle.resetAppData(), logIn('8'))],
    ['after a change of vehicle', () => vehicle.setCarBaseInfo(blue)],
  ])('%s changes nothing', async (_, happen) => {
    for (const refresh of [
      liveData.getCurrCarRealTimeData,
      terminal.getTerParamVal,
      terminal.queryTaskData,
    ]) {
      // The previous round may have logged out or changed the rider or vehicle, so each round
      // restores both.
      logIn()
      vehicle.setCarBaseInfo(red)
      // Nothing is awaited between this and the refresh. Otherwise the polling store's watcher
      // could use up the held answer with a request of its own.
      const answerLate = holdNext()
      void refresh()
      happen()
      await answerLate()
      expect(state()).toMatchObject({ carRealTimeData: {}, terParamSetted: false, taskDataSetted: false })
    }
  })

  it('to an earlier question does not undo a later one', async () => {
    const answerLate = holdNext()
    void unread.getCurrCarAlarmMsg()
    data[BaseUrl.queryUnreadAlarmState] = 0
    unread.setMessageNum(5)
    await unread.getCurrCarAlarmMsg()
    // The second question has already brought 0. The first is answered only now, with 5, and has
    // to be ignored although it arrives last.
    data[BaseUrl.queryUnreadAlarmState] = 5
    await answerLate()
    expect(unread.messageNum).toBe(0)
  })

  it('does not undo the vehicle that the rider chose meanwhile', async () => {
    data[BaseUrl.getCarList] = { list: [red] }
    const answerLate = holdNext()
    void vehicle.getCurrCarInfo()
    // Only the list request is held, so the choice of blue completes first. The list that names
    // red arrives afterwards.
    await vehicle.updateCurrCarInfo(blue)
    await answerLate()
    expect(vehicle.carBaseInfo.carUuid).toBe('blue')
  })

  it('about a picture reaches only the vehicle that has it', async () => {
    vehicle.setCarBaseInfo(red)
    // Red's picture is still being fetched at this moment, so its result arrives while blue is
    // current.
    vehicle.setCarBaseInfo(blue)
    await vi.advanceTimersByTimeAsync(0)
    expect(pictures.currentCarImgNative).toBe('_doc/blue.png')
    vehicle.setCarBaseInfo(red)
    // The late result was saved under red's own prefix and appears once red is back.
    expect(pictures.currentCarImgNative).toBe('_doc/red.png')
    // The same vehicle with another URL: the old copies go at once, before the new picture has
    // been fetched.
    vehicle.setCarBaseInfo({ ...red, carAppearanceUrls: 'repainted.png' })
    expect(state()).toMatchObject({ currentCarImgInfo: {}, currentCarImgNative: '', currentCarImgBase64: '' })
  })
})

describe('the current vehicle', () => {
  it('is the first one when the back-end has none marked, and is marked there', async () => {
    // The first lookup asks only for a vehicle marked as current and finds none. The unfiltered
    // one returns red with userCarUseState 0, which the store has to turn into 1 both here and at
    // the back-end.
    request.mockImplementation(async ({ url, data: sent }) => {
      const isFiltered = typeof sent === 'object' && 'userCarUseState' in sent
      return url === BaseUrl.getCarList
        ? { ...answer(url), data: { list: isFiltered ? [] : [{ ...red, userCarUseState: 0 }] } }
        : answer(url)
    })
    await vehicle.getCurrCarInfo()
    expect(request).toHaveBeenCalledWith(
      expect.objectContaining({ url: BaseUrl.modifyUseState, data: { vin: 'VIN-red' } }),
    )
    expect(vehicle.carBaseInfo).toMatchObject({ carUuid: 'red', userCarUseState: 1 })
    expect(vehicle.carDetailInfo.webServiceResidue).toBe(30)
  })

  it('goes when the rider has no vehicle left', async () => {
    await vehicle.updateCurrCarInfo(red)
    // `data` has no entry for the list, so the answer names no vehicle and red is dropped.
    await vehicle.getCurrCarInfo()
    expect(vehicle.carBaseInfo).toEqual({})
  })
})

// 0 and '0' are real counts and replace the 9 set beforehand. null and undefined are no counts, so
// the 9 stays.
it.each([
  [0, 0],
  ['0', 0],
  ['4', 4],
  [null, 9],
  [undefined, 9],
])('reads an unread count of %o as %d', async (value, expected) => {
  data[BaseUrl.queryUnreadAlarmState] = value
  unread.setMessageNum(9)
  await unread.getCurrCarAlarmMsg()
  expect(unread.messageNum).toBe(expected)
})

it('tells which remote tasks still run', async () => {
  vehicle.setCarBaseInfo(red)
  const task = (taskParamCode: string, taskState?: unknown) => ({
    taskParamCode,
    taskState,
    taskParamMap: { [taskParamCode]: 1 },
  })
  // States 0 and '2' still run, the latter sent as text; 3 is done and 4 has failed. A task
  // without a state counts as neither running nor failed, and without a map it has no value.
  data[BaseUrl.queryLastTaskListByTaskParamCode] = [
    task('WAITING', 0),
    task('RUNNING', '2'),
    task('DONE', 3),
    task('REFUSED', 4),
    { taskParamCode: 'UNKNOWN' },
  ]
  await terminal.queryTaskData()
  expect(terminal.taskData).toEqual({
    WAITING: { isRun: true, hasFailed: false, val: 1 },
    RUNNING: { isRun: true, hasFailed: false, val: 1 },
    DONE: { isRun: false, hasFailed: false, val: 1 },
    REFUSED: { isRun: false, hasFailed: true, val: 1 },
    UNKNOWN: { isRun: false, hasFailed: false, val: undefined },
  })
})

it('gives the app’s own picture of a vehicle to its pages, and never to the widget', () => {
  const shown = () => [pictures.defaultCarImg, pictures.fallbackCarImg]
  expect(shown()).toEqual(['', './static/img/carModel.png'])
  // Not awaited: the URL is set before the measuring starts, so both values must change at once.
  void pictures.setDefaultCarImg('/red.png')
  expect(shown()).toEqual(['/red.png', '/red.png'])
})
