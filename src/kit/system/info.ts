import { computed, ref, shallowRef, watchEffect } from 'vue'
import { isPhone, simulation } from '@/kit/devices/simulation'
import { WITH_STAND_INS } from '@/kit/standIns'
import { APP_VERSION, installation } from './installation'

export interface Insets {
  top: number
  right: number
  bottom: number
  left: number
}

export interface SystemInfo {
  os: 'ios' | 'android' | 'windows' | 'macos'
  isHarmony: boolean
  deviceType: 'phone' | 'pad' | 'pc'
  deviceId: string
  /** These three are "" in a browser, which doesn't tell. */
  brand: string
  model: string
  osVersion: string
  appVersion: string
  windowWidth: number
  windowHeight: number
  screenWidth: number
  screenHeight: number
  statusBarHeight: number
  safeArea: Insets
  pixelRatio: number
}

/** The status bar and safe area around a framed document, which the browser doesn't report. */
export type HostInfo = Pick<SystemInfo, 'statusBarHeight' | 'safeArea'>

const MODELS = {
  android: { brand: 'Google', model: 'Pixel 9', osVersion: '15' },
  ios: { brand: 'Apple', model: 'iPhone 16', osVersion: '18.1' },
  windows: { brand: 'Microsoft', model: 'PC', osVersion: '11' },
  macos: { brand: 'Apple', model: 'Mac', osVersion: '15' },
}
const NOTCH: HostInfo = { statusBarHeight: 44, safeArea: { top: 44, right: 0, bottom: 34, left: 0 } }

const host = shallowRef<() => HostInfo>()
const resized = ref(0)
addEventListener('resize', () => resized.value++)

/** Lets a framed document take its insets from the phone app around it. */
export function provideHostInfo(read: () => HostInfo): void {
  host.value = read
}

const covering = computed(() => {
  void resized.value
  return host.value?.() ?? (WITH_STAND_INS && simulation.hasNotch ? NOTCH : undefined)
})

const layout = computed(() => {
  void resized.value
  return measureWindow()
})

// Measuring forces a layout, so the sizes are getters: most callers only want to know the system.
const info = computed<SystemInfo>(() => {
  const os = WITH_STAND_INS && isPhone.value ? simulation.os : browserSystem()
  return {
    ...(WITH_STAND_INS ? MODELS[os] : { brand: '', model: '', osVersion: '' }),
    os,
    isHarmony: WITH_STAND_INS && simulation.isHarmony,
    deviceType: os === 'windows' || os === 'macos' ? 'pc' : 'phone',
    deviceId: installation.deviceId,
    appVersion: WITH_STAND_INS ? simulation.appVersion : APP_VERSION,
    get windowWidth() {
      return layout.value.width
    },
    get windowHeight() {
      return layout.value.height
    },
    get screenWidth() {
      return layout.value.width
    },
    get screenHeight() {
      return layout.value.height
    },
    get statusBarHeight() {
      return covering.value?.statusBarHeight ?? layout.value.insets.top
    },
    get safeArea() {
      return covering.value?.safeArea ?? layout.value.insets
    },
    get pixelRatio() {
      return devicePixelRatio
    },
  }
})

function browserSystem(): SystemInfo['os'] {
  const { userAgent } = navigator
  if (/Android/i.test(userAgent)) return 'android'
  if (/iPhone|iPad/i.test(userAgent)) return 'ios'
  return /Mac OS/i.test(userAgent) ? 'macos' : 'windows'
}

/** Reactive: it follows the window and the simulated phone. */
export function systemInfo(): SystemInfo {
  return info.value
}

/** Converts rpx to px, where 750 rpx are the layout's width. A length in px stays as it is. */
export function rpx(length: number | string): number {
  const value = typeof length === 'number' ? length : parseFloat(length)
  const isPixels = typeof length === 'string' && /\dpx$/.test(length)
  return isPixels ? value : (value * info.value.windowWidth) / 750
}

/** The layout's width and the safe-area insets are only available through CSS. */
function measureWindow(): { width: number; height: number; insets: Insets } {
  const ruler = document.createElement('div')
  ruler.style.cssText =
    'position:fixed;visibility:hidden;box-sizing:border-box;width:var(--layout);padding:' +
    ['top', 'right', 'bottom', 'left'].map((side) => `env(safe-area-inset-${side},0px)`).join(' ')
  document.documentElement.append(ruler)
  const { width, paddingTop, paddingRight, paddingBottom, paddingLeft } = getComputedStyle(ruler)
  const pixels = (length: string) => parseFloat(length) || 0
  const insets = {
    top: pixels(paddingTop),
    right: pixels(paddingRight),
    bottom: pixels(paddingBottom),
    left: pixels(paddingLeft),
  }
  ruler.remove()
  return { width: pixels(width) || innerWidth, height: innerHeight, insets }
}

watchEffect(() => {
  const { style } = document.documentElement
  if (!covering.value) {
    style.removeProperty('--statusBarHeight')
    style.removeProperty('--safe-bottom')
    return
  }
  style.setProperty('--statusBarHeight', `${covering.value.statusBarHeight}px`)
  style.setProperty('--safe-bottom', `${covering.value.safeArea.bottom}px`)
})
