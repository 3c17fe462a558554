import { reactive, ref, watch } from 'vue'
import { isRecord, parseJson } from '@/kit/data'
import { setNetworkStatus } from '@/kit/network'
import { WITH_STAND_INS } from '@/kit/standIns'
import { localTexts, sessionTexts } from '@/kit/storage/browserStorage'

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
  deviceId: string
  appVersion: string
  os: 'android' | 'ios' | 'windows' | 'macos'
  isHarmony: boolean
  /** Draws a status bar and a home indicator over the app. */
  hasNotch: boolean
  /** In these three fields, "" means the value that the browser reports. */
  browser: '' | 'plain' | 'wechat' | 'wecom' | 'dingtalk'
  locale: string
  network: '' | 'wifi' | '4g' | 'none'
  theme: 'system' | 'light' | 'dark'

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
  deviceId: Array.from({ length: 32 }, () => Math.floor(Math.random() * 16).toString(16)).join(''),
  appVersion: '1.0.0',
  os: 'android',
  isHarmony: false,
  hasNotch: false,
  browser: '',
  locale: '',
  network: '',
  theme: 'system',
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
    source: WITH_STAND_INS ? 'simulated' : 'browser',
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
export const simulation: Simulation = reactive(newPhone())

/** False when a web app runs in an ordinary browser, outside the phone app. */
export const isPhone = ref(true)

export function runInBrowser(): void {
  isPhone.value = false
}

export function resetPhone(): void {
  take(simulation, newPhone())
}

const STATE_KEY = 'simulation'
const SETTINGS_KEY = 'simulation:settings'
let isTaking = false

/** The settings persist across tabs, the rest only across reloads. A tab's frames share both. */
function keep(): void {
  if (isTaking) return
  const { deviceId, locale, theme, permissions, explained } = simulation
  sessionTexts.set(STATE_KEY, JSON.stringify(simulation))
  localTexts.set(SETTINGS_KEY, JSON.stringify({ deviceId, locale, theme, permissions, explained }))
}

function takeStored(text: string | null): void {
  isTaking = true
  take(simulation, parseJson(text ?? ''))
  isTaking = false
}

/** Merges stored values into the target, skipping fields that are missing or have another type. */
function take(target: object, source: unknown): void {
  if (!isRecord(source)) return
  for (const [key, known] of Object.entries(target)) {
    const value = source[key]
    if (isRecord(known)) take(known, value)
    else if (typeof value === typeof known) Reflect.set(target, key, value)
  }
}

takeStored(localTexts.get(SETTINGS_KEY))
takeStored(sessionTexts.get(STATE_KEY))
keep()
watch(simulation, keep, { flush: 'sync' })
addEventListener('storage', ({ key, newValue }) => {
  if (key === STATE_KEY || key === SETTINGS_KEY) takeStored(newValue)
})

const NETWORKS = {
  '': undefined,
  wifi: { isConnected: true, networkType: 'wifi' },
  '4g': { isConnected: true, networkType: '4g' },
  none: { isConnected: false, networkType: 'none' },
}
watch(
  () => simulation.network,
  (network) => setNetworkStatus(NETWORKS[network]),
  { immediate: true, flush: 'sync' },
)
