/*
 * Drives the home store through its public members, with the requests, pictures and file reading
 * replaced by fakes and the clock under the tests' control. Each test starts with empty storage,
 * rider 7 logged in and a new store. Answers come from a table by path, and a single request can
 * be held back to play a late reply.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { openProtectedStorage, phoneStorage } from '@/kit/storage'
import { BaseUrl } from '@/phone/core/baseUrl'
import { type ApiEnvelope, type RequestOptions, UserUtil } from '@/phone/core/http'
import { useHome } from '.'

/**
 * The mock factories are lifted above the imports, so the function they hand out has to be lifted
 * with them.
 */
const request = vi.hoisted(() => vi.fn<(options: RequestOptions) => Promise<ApiEnvelope>>())
// Only the request itself is replaced; the login, the cache and the row readers are the real ones.
vi.mock('@/phone/core/http', async (load) => ({ ...(await load<object>()), request }))
vi.mock('@/phone/core/cachedFile', () => ({ getCachedFile: async (url: string) => `_doc/${url}` }))
vi.mock('@/kit/files', () => ({
  pictureInfo: async () => ({ width: 300, height: 200 }),
  toDataUrl: async (path: string) => `data:${path}`,
}))
vi.mock('@/kit/pages')

/**
 * The colour becomes the carUuid and the picture's name, the number the terminalId and the model:
 * red has VIN-red, '1', m1 and red.png.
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
 * Looks the data up at the moment of answering, so a held request replies with what the table says
 * when it is let go.
 */
const answer = (url: string): ApiEnvelope => ({ code: 200, message: '', data: data[url] })
const asked = () => request.mock.calls.map(([{ url }]) => url)

/** The next request stays open until its answer is let go. */
function holdNext(): () => Promise<void> {
  // Does nothing until the held request has been sent, so a test must start that request before it
  // lets the answer go.
  let release = () => {}
  request.mockImplementationOnce(
    ({ url }) => new Promise((resolve) => (release = () => resolve(answer(url)))),
  )
  return async () => {
    release()
    // Advancing by nothing lets the promise steps behind the reply finish before the test looks at
    // the store.
    await vi.advanceTimersByTimeAsync(0)
  }
}

const startApp = () => {
  // A new Pinia yields a new store while the phone's storage keeps its content, so a second call
  // plays a restart.
  setActivePinia(createPinia())
  return useHome()
}
const logIn = (userId = '7') => UserUtil.save({ userId, SHIRO_SESSION_ID: `token of ${userId}` })

let home: ReturnType<typeof useHome>

beforeEach(async () => {
  vi.useFakeTimers()
  phoneStorage.clear()
  data = {
    [BaseUrl.carDetailInfo]: { carUuid: 'red', webServiceResidue: '30' },
    [BaseUrl.modelQueryCarModelExtendg]: { modelId: 'm1', unlock4g: '1' },
    [BaseUrl.getRealTimeDataByVins]: [{ carUuid: 'red', openStatusVal: 1, oilPercentageTag: '62' }],
    [BaseUrl.getTerParamValList]: [{ terminalId: 1, paramCodeToValMap: { SENSOR_UNLOCK_FUNC: '1' } }],
    [BaseUrl.queryUnreadAlarmState]: 3,
  }
  request.mockReset().mockImplementation(async ({ url }) => answer(url))
  await openProtectedStorage()
  logIn()
  home = startApp()
})

describe('the polling loop', () => {
  // Follows the order of the list handed to the polling; initAppData comes first there but sends
  // nothing.
  const pass = [
    BaseUrl.getRealTimeDataByVins,
    BaseUrl.queryUnreadAlarmState,
    BaseUrl.queryPartsList,
    BaseUrl.getTerParamValList,
    BaseUrl.getMsgUnreadState,
    BaseUrl.feedbackUnReadCount,
  ]

  it('asks for all that is live every three seconds, with one timer however often it is started', async () => {
    home.setCarBaseInfo(red)
    home.loopGetData()
    // From here on the requests fail, and the passes have to go on regardless.
    request.mockRejectedValue({ code: 300, message: 'offline' })
    await vi.advanceTimersByTimeAsync(2000)
    home.loopGetData()
    expect(vi.getTimerCount()).toBe(1)
    expect(asked()).toEqual([...pass, ...pass])
    // Started at 0 and again at 2000, the loop has its next pass at 5000: still 12 requests at
    // 4999, then 18.
    await vi.advanceTimersByTimeAsync(2999)
    expect(asked()).toHaveLength(12)
    await vi.advanceTimersByTimeAsync(1)
    expect(asked()).toHaveLength(18)
  })

  it('sends nothing while the app is hidden or nobody is logged in, and needs no restart', async () => {
    home.appShow = false
    home.loopGetData()
    await vi.advanceTimersByTimeAsync(3000)
    UserUtil.save()
    home.appShow = true
    await vi.advanceTimersByTimeAsync(3000)
    expect(asked()).toEqual([])
    logIn()
    await vi.advanceTimersByTimeAsync(3000)
    // No vehicle is set here, so only the three unread counters have something to ask.
    expect(asked()).toHaveLength(3)
  })
})

describe('the last run', () => {
  it('is on the screen before the first answer, and each vehicle comes back with its own records', async () => {
    // Also brings the live data that is expected after the restart, because a new vehicle starts a
    // polling pass at once.
    await home.updateCurrCarInfo(red)
    home.skipUpgradeVersion({ taskId: 't1', skip: true })

    home = startApp()
    home.initAppData()
    // The back-end sent '30', '1' and '62' as text; the readers turned them into 30, true and 62.
    // The ratio 1.5 is 300 divided by 200.
    expect(home).toMatchObject({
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

    await home.getTerParamVal()
    expect(home.inductionUnlockStatus).toBe(true)
    // Nothing is stored for blue yet, so its kept records come up empty, as do the fields that are
    // never stored.
    home.setCarBaseInfo(blue)
    expect(home).toMatchObject({
      carRealTimeData: {},
      carModalConfig: {},
      otaExclude: {},
      currentCarImgNative: '',
      terParam: {},
      terParamSetted: false,
      inductionUnlockStatus: null,
    })
    // No request is awaited in between: the 62 comes from red's own keys.
    home.setCarBaseInfo(red)
    expect(home.carRealTimeData.oilPercentageTag).toBe(62)
  })

  it('leaves the storage alone while nothing changes', async () => {
    await home.updateCurrCarInfo(red)
    await home.getCurrCarRealTimeData()
    // Watches only the second round, whose answers equal those that the first one stored.
    const write = vi.spyOn(Storage.prototype, 'setItem')
    await home.updateCurrCarInfo(red)
    await home.getCurrCarRealTimeData()
    expect(write).not.toHaveBeenCalled()
  })

  it('ends with a logout, which forgets the current vehicle and keeps its records', async () => {
    await home.updateCurrCarInfo(red)
    await home.getCurrCarAlarmMsg()
    const answerLate = holdNext()
    // The count is already 3, and this held answer would bring the 3 back after the reset.
    void home.getCurrCarAlarmMsg()
    // The user goes before the reset, so the reset has to know by itself whose vehicle to forget.
    UserUtil.save()
    home.resetAppData()
    await answerLate()
    expect(home).toMatchObject({ carBaseInfo: {}, carDetailInfo: {}, currentCarImg: '', messageNum: 0 })
    expect(phoneStorage.get('home/7/currCarUuid')).toBe('')
    expect(phoneStorage.get('home/7/red/carBaseInfo')).toMatchObject(red)
  })
})

describe('a late answer', () => {
  it.each([
    ['after a logout', () => (UserUtil.save(), home.resetAppData())],
    ['after another rider came', () => (home.resetAppData(), logIn('8'))],
    ['after a change of vehicle', () => home.setCarBaseInfo(blue)],
  ])('%s changes nothing', async (_, happen) => {
    for (const refresh of [home.getCurrCarRealTimeData, home.getTerParamVal, home.queryTaskData]) {
      // Needed in each round, since the one before ended with a logout, with rider 8 or with the
      // blue vehicle.
      logIn()
      home.setCarBaseInfo(red)
      const answerLate = holdNext()
      void refresh()
      happen()
      await answerLate()
      expect(home).toMatchObject({ carRealTimeData: {}, terParamSetted: false, taskDataSetted: false })
    }
  })

  it('to an earlier question does not undo a later one', async () => {
    const answerLate = holdNext()
    void home.getCurrCarAlarmMsg()
    data[BaseUrl.queryUnreadAlarmState] = 0
    // Makes the final 0 meaningful: a counter that ignored both answers would stay at 5.
    home.setMessageNum(5)
    await home.getCurrCarAlarmMsg()
    // The held reply will now say 5, whereas the later question was answered with 0, which must
    // stand.
    data[BaseUrl.queryUnreadAlarmState] = 5
    await answerLate()
    expect(home.messageNum).toBe(0)
  })

  it('does not undo the vehicle that the rider chose meanwhile', async () => {
    data[BaseUrl.getCarList] = { list: [red] }
    const answerLate = holdNext()
    void home.getCurrCarInfo()
    // Asks after the held lookup, so when red finally arrives the lookup stops before showing it.
    await home.updateCurrCarInfo(blue)
    await answerLate()
    expect(home.carBaseInfo.carUuid).toBe('blue')
  })

  it('about a picture reaches only the vehicle that has it', async () => {
    home.setCarBaseInfo(red)
    // Red's copies are still under way at this point; they end up under red's keys and are there
    // when red returns.
    home.setCarBaseInfo(blue)
    await vi.advanceTimersByTimeAsync(0)
    expect(home.currentCarImgNative).toBe('_doc/blue.png')
    home.setCarBaseInfo(red)
    expect(home.currentCarImgNative).toBe('_doc/red.png')
    // The same vehicle with another picture: its folder stays open, and the new address alone
    // empties the size and the copies.
    home.setCarBaseInfo({ ...red, carAppearanceUrls: 'repainted.png' })
    expect(home).toMatchObject({ currentCarImgInfo: {}, currentCarImgNative: '', currentCarImgBase64: '' })
  })
})

describe('the current vehicle', () => {
  it('is the first one when the back-end has none marked, and is marked there', async () => {
    // The question for a marked vehicle gets an empty list, and the one without that filter gets
    // red, still unmarked with 0.
    request.mockImplementation(async ({ url, data: sent }) => {
      const isFiltered = typeof sent === 'object' && 'userCarUseState' in sent
      return url === BaseUrl.getCarList
        ? { ...answer(url), data: { list: isFiltered ? [] : [{ ...red, userCarUseState: 0 }] } }
        : answer(url)
    })
    await home.getCurrCarInfo()
    expect(request).toHaveBeenCalledWith(
      expect.objectContaining({ url: BaseUrl.modifyUseState, data: { vin: 'VIN-red' } }),
    )
    expect(home.carBaseInfo).toMatchObject({ carUuid: 'red', userCarUseState: 1 })
    expect(home.carDetailInfo.webServiceResidue).toBe(30)
  })

  it('goes when the rider has no vehicle left', async () => {
    await home.updateCurrCarInfo(red)
    // The table has no vehicle list, so both list questions find nothing and the records are
    // reset.
    await home.getCurrCarInfo()
    expect(home.carBaseInfo).toEqual({})
  })
})

// 0 and '0' are real answers and replace the 9 set beforehand; null and undefined leave it.
it.each([
  [0, 0],
  ['0', 0],
  ['4', 4],
  [null, 9],
  [undefined, 9],
])('reads an unread count of %o as %d', async (value, expected) => {
  data[BaseUrl.queryUnreadAlarmState] = value
  home.setMessageNum(9)
  await home.getCurrCarAlarmMsg()
  expect(home.messageNum).toBe(expected)
})

it('tells which remote tasks still run', async () => {
  // Gives the store a terminalId, without which no task question is sent.
  home.setCarBaseInfo(red)
  const task = (taskParamCode: string, taskState?: unknown) => ({
    taskParamCode,
    taskState,
    taskParamMap: { [taskParamCode]: 1 },
  })
  // The states come as number and as text, and both must be understood; a task without a state
  // doesn't run.
  data[BaseUrl.queryLastTaskListByTaskParamCode] = [
    task('WAITING', 0),
    task('RUNNING', '2'),
    task('DONE', 3),
    { taskParamCode: 'UNKNOWN' },
  ]
  await home.queryTaskData()
  expect(home.taskData).toEqual({
    WAITING: { isRun: true, val: 1 },
    RUNNING: { isRun: true, val: 1 },
    DONE: { isRun: false, val: 1 },
    UNKNOWN: { isRun: false, val: undefined },
  })
})

it('hands the community its boards, without entries that name none', async () => {
  // '12-345' splits into channel_id '12' and fid '345'; the entry without a distvalue is dropped.
  data[BaseUrl.queryDicOptions] = [{ distvalue: '12-345', distname: 'Riding' }, { distname: 'Nowhere' }]
  await home.getCommunityOptions()
  expect(phoneStorage.get('CommunityOptions')).toEqual({
    puslishFidConfig: [{ channel_id: '12', fid: '345', fname: 'Riding' }],
  })
})
