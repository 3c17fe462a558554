import { reactive, ref, watch } from 'vue'
import { setNetworkStatus } from '@/kit/network'
import { WITH_STAND_INS } from '@/kit/standIns'
import { localTexts, sessionTexts } from '@/kit/storage/browserStorage'
import { keepRecord, mergeKnown } from '@/kit/storage/keepRecord'
import { APP_VERSION } from '@/kit/system/installation'

export type Permission =
  'camera' | 'album' | 'location' | 'call' | 'bluetooth' | 'microphone' | 'notifications'

/** "denied" prompts again once the app clears it ("askAgain"); "blocked" changes only in the settings. */
export type PermissionState = 'ask' | 'askAgain' | 'granted' | 'denied' | 'blocked'

export type InstalledApp =
  'amap' | 'baiduMap' | 'tencentMap' | 'wechat' | 'alipay' | 'qq' | 'weibo' | 'apple' | 'store' | 'carrier'

/** The devices for which a fault can be simulated. */
export type Device =
  | 'position'
  | 'picker'
  | 'scanner'
  | 'clipboard'
  | 'call'
  | 'apps'
  | 'push'
  | 'share'
  | 'signIn'
  | 'payment'
  | 'wifiJoin'
  | 'wifiBinding'
export type Fault = '' | 'fails' | 'late' | 'hangs'

export interface Simulation {
  appVersion: string
  os: 'android' | 'ios' | 'windows' | 'macos'
  isHarmony: boolean
  /** Draws a status bar and a home indicator over the app. */
  hasNotch: boolean
  /** In these two fields, "" means what the browser reports. */
  browser: '' | 'plain' | 'wechat' | 'wecom' | 'dingtalk'
  network: '' | 'wifi' | '4g' | 'none'

  permissions: Record<Permission, PermissionState>
  /** The one-time permission explanations that have been shown. */
  explained: string[]

  /** In gcj02; "browser" takes the position that the browser reports. */
  position: {
    source: 'simulated' | 'browser'
    latitude: number
    longitude: number
    movement: 'still' | 'walking' | 'riding'
  }
  bluetooth: {
    isOn: boolean
    isVehicleNear: boolean
    /** How the vehicle responds to commands. */
    commands: 'answered' | 'refused' | 'late' | 'unanswered' | 'dropped' | 'doubled'
  }
  /** `carVin` is the vehicle that `isLocked` is known for, or "". */
  vehicle: { carVin: string; isLocked: boolean; takesCards: boolean }
  /** What vehicles did that the back-end hasn't heard of yet, oldest first. */
  unreported: { carVin: string; change: { isLocked?: boolean; takesCards?: boolean } }[]

  wifi: {
    /** "" is the browser's own network, which has no readable name and reaches everything. */
    network: '' | 'none' | 'home' | 'hotspot' | 'instrument'
    /** The name of the hotspot that the phone last tried to join. */
    hotspot: string
  }
  /** What becomes of a ping to the dash cam; "pending" and "blocked" are states of the local-network permission. */
  dashcamPing: '' | 'dead' | 'slow' | 'pending' | 'blocked'

  instrument: {
    ssid: string
    version: string
    /** Epoch ms. */
    restartsUntil: number
    /** How an upgrade ends: the Wi-Fi may drop half-way, or the old version may come back after the restart. */
    upgrades: 'installed' | 'dropped' | 'rolledBack'
  }

  /** What the user does on system screens; "ask" shows the screen and waits. */
  picker: { answer: 'ask' | 'files' | 'cancel'; files: string[] }
  scanner: { answer: 'ask' | 'code' | 'cancel'; code: string }
  otherApps: 'ask' | 'agree' | 'cancel'
  installed: Record<InstalledApp, boolean>
  /** The last link, phone number or page that was passed to another app. */
  handedOver: string

  faults: Record<Device, Fault>
  /** Native modules, or single methods of them ("module.method"), that this phone lacks. */
  missingModules: string[]
  /** The link that starts the app next time. */
  nextLink: string
}

/** The default: an Android phone with no permission decided yet, and its rider beside the vehicle. */
const newPhone = (): Simulation => ({
  appVersion: APP_VERSION,
  os: 'android',
  isHarmony: false,
  hasNotch: false,
  browser: '',
  network: '',
  permissions: {
    location: 'ask',
    camera: 'ask',
    album: 'ask',
    microphone: 'ask',
    call: 'ask',
    bluetooth: 'ask',
    notifications: 'granted',
  },
  explained: [],
  position: {
    source: 'simulated',
    latitude: 30.2084,
    longitude: 120.2103,
    movement: 'walking',
  },
  bluetooth: { isOn: true, isVehicleNear: true, commands: 'answered' },
  vehicle: { carVin: '', isLocked: true, takesCards: true },
  unreported: [],
  wifi: { network: '', hotspot: '' },
  dashcamPing: '',
  instrument: { ssid: 'LFRIDE-8F2A', version: '2.1.23', restartsUntil: 0, upgrades: 'installed' },
  picker: { answer: 'ask', files: [] },
  scanner: { answer: 'ask', code: '' },
  otherApps: 'ask',
  installed: {
    amap: true,
    baiduMap: true,
    tencentMap: true,
    wechat: true,
    alipay: true,
    qq: true,
    weibo: true,
    apple: true,
    store: true,
    carrier: true,
  },
  handedOver: '',
  faults: {
    position: '',
    picker: '',
    scanner: '',
    clipboard: '',
    call: '',
    apps: '',
    push: '',
    share: '',
    signIn: '',
    wifiJoin: '',
    wifiBinding: '',
    payment: '',
  },
  missingModules: [],
  nextLink: '',
})

/** The state of the simulated phone. Tests, journeys and the panel change it. */
export const simulation: Simulation = /* @__PURE__ */ reactive(/* @__PURE__ */ newPhone())

/** False when a web app runs in an ordinary browser, outside the phone app. */
export const isPhone = /* @__PURE__ */ ref(true)

export function runInBrowser(): void {
  isPhone.value = false
}

export function resetPhone(): void {
  mergeKnown(simulation, newPhone())
}

const NETWORKS = {
  '': undefined,
  wifi: { isConnected: true, networkType: 'wifi' },
  '4g': { isConnected: true, networkType: '4g' },
  none: { isConnected: false, networkType: 'none' },
}

if (WITH_STAND_INS) {
  // The permissions persist across tabs, the rest only across reloads. A tab's frames share both.
  keepRecord(simulation, localTexts, 'simulation:permissions', ['permissions', 'explained'])
  keepRecord(simulation, sessionTexts, 'simulation')
  watch(
    () => simulation.network,
    (network) => setNetworkStatus(NETWORKS[network]),
    { immediate: true, flush: 'sync' },
  )
}
