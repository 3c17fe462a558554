/*
 * Checks the path of a car's state onto the home screen, with the native widget modules mocked.
 * Snapshots are built from partial page data, passed to the update function and judged by what
 * reached the mocked preference writer. That write history, the fake clock and the phone's
 * platform are shared, so the set-up resets them. The last tests cover the way back, an action
 * read from launch arguments and kept until it is consumed or expires.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { androidWidgets, iosModule } from '@/kit/devices/widget'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '../http'
import {
  buildCurrentCarWidgetSnapshot,
  type CarWidgetSnapshot,
  clearWidgetCache,
  consumePendingWidgetAction,
  parseWidgetActionFromRuntimeArgs,
  peekPendingWidgetAction,
  savePendingWidgetAction,
  syncWidgetOnAppForeground,
  updateCurrentCarWidget,
} from '.'

vi.mock('@/kit/devices/widget')
vi.mock('@/kit/pages')
/**
 * Vitest moves mock calls above the imports, so the factory below needs a value that is hoisted
 * with them. As it is an object, a test can switch the platform by assigning `os`.
 */
const phone = vi.hoisted(() => ({ os: 'android' }))
vi.mock('@/kit/system', async (load) => ({ ...(await load<object>()), systemInfo: () => phone }))

const written = () => vi.mocked(androidWidgets.writePreferences).mock.calls
const config = () => JSON.parse(written().at(-1)?.[1].config ?? '')

// The fake clock comes first, so that times taken in the rest of the set-up already follow it.
// Clearing the mocks restarts the count of writes.
beforeEach(async () => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  phone.os = 'android'
  clearWidgetCache()
  await openProtectedStorage()
  UserUtil.save({ userId: 7, SHIRO_SESSION_ID: 'secret' })
})

const build = (source: Partial<Parameters<typeof buildCurrentCarWidgetSnapshot>[0]> = {}) =>
  buildCurrentCarWidgetSnapshot({ baseInfo: {}, realData: {}, modelConfig: {}, options: {}, ...source })

// Fields that a row doesn't list aren't compared. An empty tank must give '0', not the empty text
// of a missing reading; 104.6 is capped to '100'; and with 2 bars in the data and 5 in the
// options, the 5 wins.
it.each<[string, Parameters<typeof build>[0], Partial<CarWidgetSnapshot>]>([
  [
    'nothing',
    {},
    { state: 'READY', hasVehicleData: false, oilPercentage: '', oilGridNum: '0', oilGridTotal: '6' },
  ],
  ['an empty tank', { realData: { oilPercentageTag: 0 } }, { oilPercentage: '0' }],
  ['more than a full tank', { realData: { oilPercentageTag: 104.6 } }, { oilPercentage: '100' }],
  [
    'the fuel bars of the page',
    { realData: { selfFuelGridNumberStr: 2, totalGridNumTag: 8 }, options: { oilGridNum: 5 } },
    { oilGridNum: '5', oilGridTotal: '8' },
  ],
  [
    'a list of pictures as text',
    { baseInfo: { carAppearanceUrls: '["https://a/1.png","https://a/2.png"]' } },
    { imageUrl: 'https://a/1.png', hasVehicleData: true },
  ],
  [
    'pictures behind commas',
    { options: { imageUrl: ' , https://a/1.png?resize,w_400, https://a/2.png' } },
    { imageUrl: 'https://a/1.png?resize,w_400' },
  ],
  [
    'a local picture that is none',
    { options: { imageLocalPath: 'https://a/1.png', currentCarImgNative: '_doc/1.png' } },
    { imageLocalPath: expect.stringMatching(/^file:.*1.png$/) },
  ],
  [
    'values under their other names',
    { realData: { batteryVoltageTag: 'null', voltageTag: '12.6', gpsDataTimeTag: '--', gpsTime: '08:00' } },
    { batteryVoltage: '12.6', gpsDataTimeTag: '08:00' },
  ],
])('builds a snapshot from %s', (_, source, expected) => {
  expect(build(source)).toMatchObject(expected)
})

describe('the home screen', () => {
  // The numbers are the pause in milliseconds and the total of writes after the second update. A
  // new fuel level is held back after 2000 ms and written after 6000, while a new lock state is
  // written with no pause.
  it.each([
    ['the same again', {}, 6000, 1],
    ['a detail too soon', { oilPercentage: '61' }, 2000, 1],
    ['a detail in time', { oilPercentage: '61' }, 6000, 2],
    ['what a person sees', { locked: true }, 0, 2],
  ])('is written for %s: %o after %d ms', (_, change, pause, times) => {
    const snapshot = build({ options: { locked: false } })
    updateCurrentCarWidget(snapshot)
    vi.advanceTimersByTime(pause)
    updateCurrentCarWidget({ ...snapshot, ...change })
    expect(written()).toHaveLength(times)
    updateCurrentCarWidget({ ...snapshot, ...change }, { force: true })
    expect(written()).toHaveLength(times + 1)
  })

  it('knows the login token in its protected part only, and only while somebody is logged in', () => {
    updateCurrentCarWidget(build({ baseInfo: { carVin: 'VIN' } }))
    const [file, values, options] = written()[0] ?? []
    expect([file, options]).toEqual(['lfmc_car_widget', { secret: ['config'] }])
    expect(values?.snapshot).not.toContain('secret')
    expect(config()).toMatchObject({ hasLogin: true, cookieValue: 'secret', userId: '7', carVin: 'VIN' })
    UserUtil.save()
    updateCurrentCarWidget({ state: 'NO_LOGIN' })
    expect(config()).toMatchObject({ hasLogin: false, cookieValue: '', userId: '' })
  })

  it('is refreshed as far as the phone lets it', () => {
    const log = vi.spyOn(console, 'error').mockReturnValue()
    // Only the first provider call throws. The two broadcasts expected below show that the failure
    // is logged and doesn't end the refresh.
    vi.mocked(androidWidgets.callProvider).mockImplementationOnce(() => {
      throw new Error('no such class')
    })
    updateCurrentCarWidget(build())
    expect(log).toHaveBeenCalledWith('refreshAllFromPrefs fail', expect.any(Error))
    expect(androidWidgets.broadcast).toHaveBeenCalledTimes(2)

    phone.os = 'ios'
    updateCurrentCarWidget(build(), { force: true })
    expect(iosModule).toHaveBeenCalledWith('qv-module')
  })

  it('keeps what only the vehicle page knows when the app comes back', () => {
    const home = {
      carBaseInfo: { carVin: 'VIN' },
      carRealTimeData: {},
      carDetailInfo: { webServiceResidue: 0 },
      hasNoVehicle: false,
      carModalConfig: {},
      currentCarImg: '',
      currentCarImgNative: '',
      defaultCarImg: '',
    }
    const shown = () => JSON.parse(written().at(-1)?.[1].snapshot ?? '')
    updateCurrentCarWidget(
      build({ baseInfo: home.carBaseInfo, options: { locked: true, carAddress: '滨江大道' } }),
    )
    // `home` has neither a lock state nor an address, so both must come from the earlier update
    // for the same VIN.
    syncWidgetOnAppForeground(home)
    expect(shown()).toMatchObject({ locked: true, carAddress: '滨江大道', webServiceExpired: true })
    syncWidgetOnAppForeground({ ...home, carBaseInfo: { carVin: 'OTHER' } })
    expect(shown()).toMatchObject({ carVin: 'OTHER', carAddress: '' })
    // Missing car data alone must not count as having no car; that takes `hasNoVehicle`.
    syncWidgetOnAppForeground({ ...home, carBaseInfo: {} })
    expect(shown()).toMatchObject({ state: 'READY' })
    syncWidgetOnAppForeground({ ...home, carBaseInfo: {}, hasNoVehicle: true })
    // `toEqual` also rules out leftovers of the former car, and the time can be compared exactly
    // because the fake clock stands still.
    expect(shown()).toEqual({ state: 'NO_CAR', snapshotUpdatedAt: Date.now() })
  })
})

// '%E0%A4%A' is a broken percent sequence, on which `decodeURIComponent` throws; the reader must
// give an empty action instead.
it.each([
  ['lfmc://widget?action=findCar', 'findCar'],
  ['orvalridesworld://widget?from=4x2&action=toggleLock&x=1', 'toggleLock'],
  ['lfmc://widget?action=%E0%A4%A', ''],
  ['lfmc://widget?action=factoryReset', ''],
  ['lfmc://widget', ''],
  ['https://else.where/?action=findCar', ''],
  ['', ''],
])('reads the launch arguments "%s" as "%s"', (launch, action) => {
  expect(parseWidgetActionFromRuntimeArgs(launch)).toBe(action)
})

it('keeps the newest action for five minutes and hands it out once', () => {
  savePendingWidgetAction('findCar')
  savePendingWidgetAction('toggleLock')
  // Exactly 300000 ms is still in time; one millisecond more, as tried below, is too late.
  vi.advanceTimersByTime(300_000)
  expect([consumePendingWidgetAction(), consumePendingWidgetAction()]).toEqual(['toggleLock', ''])
  savePendingWidgetAction('projection')
  vi.advanceTimersByTime(300_001)
  expect(peekPendingWidgetAction()).toBe('')
})
