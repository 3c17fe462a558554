import { androidWidgets, iosModule } from '@/kit/devices/widget'
import { systemInfo } from '@/kit/system'
import { getLanguage } from '@/kit/text'
import { BASE_URL, sessionToken, UserUtil, userTokenStr } from '../http'
import { settings } from '../settings'
import type { CarWidgetSnapshot, WidgetState } from './snapshot'

const PREFERENCES = 'lfmc_car_widget'
const PACKAGE = 'com.lfmc.widget'
const WIDGETS = ['LfmcCarWidget2x2Provider', 'LfmcCarWidget4x2Provider']

/** A snapshot that differs only in these is throttled; any other change is written at once. */
const THROTTLED_FIELDS = ['refreshing', 'reauthRequired', 'hasVehicleData', 'oilPercentage']
const THROTTLE_MS = 5000

let last: { snapshot: CarWidgetSnapshot; all: string; visible: string; time: number } | undefined

export function lastSnapshot(): CarWidgetSnapshot | undefined {
  return last?.snapshot
}

/** Forgets the last snapshot, so that the next one is always written. */
export function clearWidgetCache(): void {
  last = undefined
}

/** Writes the snapshot to the widget, unless it is unchanged or throttled. */
export function updateCurrentCarWidget(snapshot: CarWidgetSnapshot, { force = false } = {}): void {
  const time = Date.now()
  const next = { snapshot, all: signature(snapshot), visible: signature(snapshot, THROTTLED_FIELDS), time }
  if (last && !force && next.visible === last.visible) {
    if (next.all === last.all || time - last.time < THROTTLE_MS) return
  }
  last = next
  write({ ...snapshot, snapshotUpdatedAt: time })
}

export function updateCurrentCarWidgetDefault(state: WidgetState = 'NO_CAR'): void {
  updateCurrentCarWidget({ state }, { force: true })
}

/** Empty texts, unset flags and missing fields are the same to the widget. */
function signature(snapshot: CarWidgetSnapshot, without: string[] = []): string {
  return JSON.stringify(snapshot, (name, value) => (value && !without.includes(name) ? value : undefined))
}

function write(snapshot: CarWidgetSnapshot): void {
  const { os } = systemInfo()
  if (os === 'android') writeAndroid(snapshot)
  if (os === 'ios') writeIos(snapshot)
}

function writeAndroid(snapshot: CarWidgetSnapshot): void {
  logFailure('updateCurrentCarWidget Android fail', () => {
    const values = { snapshot: JSON.stringify(snapshot), config: JSON.stringify(configFor(snapshot)) }
    androidWidgets.writePreferences(PREFERENCES, values, { secret: ['config'] })
    logFailure('refreshAllFromPrefs fail', () =>
      androidWidgets.callProvider(`${PACKAGE}.LfmcCarWidgetProvider`, 'refreshAllFromPrefs'),
    )
    for (const widget of WIDGETS) {
      logFailure('sendRefreshBroadcast fail', () =>
        androidWidgets.broadcast({ action: `${PACKAGE}.ACTION_REFRESH`, className: `${PACKAGE}.${widget}` }),
      )
    }
  })
}

function writeIos(snapshot: CarWidgetSnapshot): void {
  logFailure('updateCurrentCarWidget IOS fail', () =>
    iosModule('qv-module')?.updateWidget?.({ snapshot, config: configFor(snapshot) }, () => {}),
  )
}

function logFailure(failure: string, run: () => void): void {
  try {
    run()
  } catch (reason) {
    console.error(failure, reason)
  }
}

/** What the widget needs to ask the back-end on the rider's behalf. */
function configFor({ state, carVin = '' }: CarWidgetSnapshot) {
  const token = state === 'NO_LOGIN' ? '' : sessionToken()
  return {
    hasLogin: token !== '',
    apiBaseUrl: BASE_URL.openApi,
    appId: settings.appId,
    tenantId: settings.tenantId,
    cookieName: userTokenStr,
    cookieValue: token,
    locale: getLanguage(),
    userId: UserUtil.get()?.userId ?? '',
    carVin,
    updatedAt: Date.now(),
  }
}
