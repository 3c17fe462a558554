import { type App, ref, shallowReactive } from 'vue'
import { receivePush } from '@/kit/devices/push'
import { resetPhone, simulation } from '@/kit/devices/simulation'
import { pageDriver } from '@/kit/pages'
import { coverApp, openWithLink } from '@/kit/system'
import { setLanguage, t } from '@/kit/text'

export interface ReportedError {
  time: number
  text: string
  /** Where it was thrown: a lifecycle hook, a watcher or a handler. */
  info: string
}

const MAX_ERRORS = 50
const LOAD_DELAY_MS = 2000

/** Sections close the panel when their effect is visible in the app. */
export const isPanelOpen = ref(false)

const errors = shallowReactive<ReportedError[]>([])

export const panel = {
  errors,
  /** Records an error thrown by a component. */
  report(error: unknown, info: string): void {
    const text = error instanceof Error ? (error.stack ?? error.message) : String(error)
    errors.unshift({ time: Date.now(), text, info })
    errors.length = Math.min(errors.length, MAX_ERRORS)
  },
}

/** The actions that journeys and the panel can perform on the simulated phone. */
const phone = {
  state: simulation,
  reset: resetPhone,
  pages: pageDriver,
  texts: { t, setLanguage },
  receivePush,
  /** A widget or another app opens the running app. */
  openLink: openWithLink,
  /** Sends the app to the background for `duration` ms, or until `returnToApp`. */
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

/** Installs the developer panel. Never call it in production. */
export function installPanel(app: App): void {
  window.__phone = phone
  app.config.errorHandler = (error, _component, info) => {
    panel.report(error, info)
    console.error(error)
  }
  setTimeout(async () => {
    // Offline, the app goes on without its panel.
    const code = await import('./show').catch(() => undefined)
    code?.showPanel()
  }, LOAD_DELAY_MS)
}
