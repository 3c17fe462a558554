import { type App, type Component, ref, shallowReactive } from 'vue'
import { receivePush } from '@/kit/devices/push'
import { resetPhone, simulation } from '@/kit/devices/simulation'
import { coverApp, openWithLink } from '@/kit/system'

/** A tab of the panel that an app brings along. */
export interface PanelSection {
  /** A text key. */
  title: string
  view: Component
}

export interface ReportedError {
  time: number
  text: string
  /** Where it was raised: a life-cycle hook, a watcher, a handler. */
  info: string
}

const KEPT_ERRORS = 50
const AFTER_FIRST_SCREEN = 2000

/** Sections close the panel when what they do shows in the app. */
export const isPanelOpen = ref(false)

const errors = shallowReactive<ReportedError[]>([])

export const panel = {
  errors,
  /** Collects what components raise. */
  report(error: unknown, info: string): void {
    const text = error instanceof Error ? (error.stack ?? error.message) : String(error)
    errors.unshift({ time: Date.now(), text, info })
    errors.length = Math.min(errors.length, KEPT_ERRORS)
  },
}

/** What journeys and the panel do to the phone, besides setting its state. */
const phone = {
  state: simulation,
  reset: resetPhone,
  receivePush,
  /** A widget or another app opens the running app. */
  openLink: openWithLink,
  /** The app goes to the background, for so many milliseconds or until `returnToApp`. */
  leaveApp(duration?: number): void {
    phone.returnToApp()
    phone.returnToApp = coverApp()
    if (duration) setTimeout(phone.returnToApp, duration)
  },
  returnToApp: (): void => {},
}

declare global {
  interface Window {
    /** The simulated phone; absent in production. */
    __phone?: typeof phone
  }
}

/** For everyone who builds or tests the app: never call it in production. */
export function installPanel(app: App, sections: PanelSection[] = []): void {
  window.__phone = phone
  app.config.errorHandler = (error, _component, info) => {
    panel.report(error, info)
    console.error(error)
  }
  setTimeout(async () => {
    const { showPanel } = await import('./show')
    showPanel(sections)
  }, AFTER_FIRST_SCREEN)
}
