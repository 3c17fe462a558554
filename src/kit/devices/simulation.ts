import { reactive, ref, watch } from 'vue'
import { isRecord, parseJson } from '@/kit/data'
import { setNetworkStatus } from '@/kit/network'
import { localTexts, sessionTexts } from '@/kit/storage/browserStorage'

export type Permission =
  'camera' | 'album' | 'location' | 'call' | 'bluetooth' | 'microphone' | 'notifications'

/** "denied" can be asked again once the app forgets it ("askAgain"); "blocked" opens in the settings only. */
export type PermissionState = 'ask' | 'askAgain' | 'granted' | 'denied' | 'blocked'

export type InstalledApp =
  'amap' | 'baiduMap' | 'tencentMap' | 'wechat' | 'alipay' | 'qq' | 'weibo' | 'apple' | 'store'

/** What can go wrong in each device. */
export type Device =
  'position' | 'picker' | 'scanner' | 'clipboard' | 'call' | 'apps' | 'push' | 'share' | 'signIn'
export type Fault = '' | 'fails' | 'late' | 'hangs'

export interface Simulation {
  deviceId: string
  appVersion: string
  os: 'android' | 'ios' | 'windows' | 'macos'
  isHarmony: boolean
  /** A phone that draws a status bar and a home indicator over the app; in a browser nothing covers it. */
  hasNotch: boolean
  /** "" in these three is what the browser itself reports. */
  browser: '' | 'plain' | 'wechat' | 'wecom' | 'dingtalk'
  locale: string
  network: '' | 'wifi' | '4g' | 'none'
  theme: 'system' | 'light' | 'dark'

  permissions: Record<Permission, PermissionState>
  /** Explanations that show only once, and did. */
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
    /** How the vehicle takes commands. */
    commands: 'answered' | 'refused' | 'late' | 'unanswered' | 'dropped' | 'doubled'
  }
  /** `carVin` is the vehicle that `isLocked` is known for, or "". */
  vehicle: { carVin: string; isLocked: boolean; takesCards: boolean }
  /** What vehicles did that the back-end hasn't heard of yet, oldest first. */
  unreported: { carVin: string; change: { isLocked?: boolean; takesCards?: boolean } }[]

  /** What a person does on the phone's own screens: "ask" shows them. */
  picker: { answer: 'ask' | 'files' | 'cancel'; files: string[] }
  scanner: { answer: 'ask' | 'code' | 'cancel'; code: string }
  otherApps: 'ask' | 'agree' | 'cancel'
  installed: Record<InstalledApp, boolean>
  /** The last link, number or page that another app was given. */
  handedOver: string

  faults: Record<Device, Fault>
  /** Native modules, or single methods of them ("module.method"), that this phone lacks. */
  missingModules: string[]
  /** The link that starts the app next time. */
  nextLink: string
}

/** A rider on foot beside the vehicle, with an Android phone that asks for everything once. */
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
  position: { source: 'simulated', latitude: 30.2084, longitude: 120.2103, movement: 'walking' },
  bluetooth: { isOn: true, isVehicleNear: true, commands: 'answered' },
  vehicle: { carVin: '', isLocked: true, takesCards: true },
  unreported: [],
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
  },
  missingModules: [],
  nextLink: '',
})

/** The phone that the app believes to run on. Tests, journeys and the panel set it. */
export const simulation: Simulation = reactive(newPhone())

/** False in a web app that a person opened without the phone: then the browser is the device. */
export const isPhone = ref(true)

export function runInBrowser(): void {
  isPhone.value = false
}

export function resetPhone(): void {
  take(simulation, newPhone())
}

const STATE = 'simulation'
const SETTINGS = 'simulation:settings'
let isTaking = false

/** A phone's settings outlast the tab, its situation only a reload. The frames of a tab share both. */
function keep(): void {
  if (isTaking) return
  const { deviceId, locale, theme, permissions, explained } = simulation
  sessionTexts.set(STATE, JSON.stringify(simulation))
  localTexts.set(SETTINGS, JSON.stringify({ deviceId, locale, theme, permissions, explained }))
}

function takeStored(text: string | null): void {
  isTaking = true
  take(simulation, parseJson(text ?? ''))
  isTaking = false
}

/** Takes over what a record knows; what it lacks, or has in another kind, stays. */
function take(target: object, source: unknown): void {
  if (!isRecord(source)) return
  for (const [key, known] of Object.entries(target)) {
    const value = source[key]
    if (isRecord(known)) take(known, value)
    else if (typeof value === typeof known) Reflect.set(target, key, value)
  }
}

takeStored(localTexts.get(SETTINGS))
takeStored(sessionTexts.get(STATE))
keep()
watch(simulation, keep, { flush: 'sync' })
addEventListener('storage', ({ key, newValue }) => {
  if (key === STATE || key === SETTINGS) takeStored(newValue)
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
