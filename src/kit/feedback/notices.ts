import { createApp, shallowReactive } from 'vue'
import NoticeLayer from './NoticeLayer.vue'

export interface ToastOptions {
  text: string
  icon?: 'none' | 'success' | 'fail'
  duration?: number
  /** Blocks touches while it shows. */
  mask?: boolean
}

export interface Notices {
  toast?: ToastOptions
  loading?: { text: string; mask: boolean }
}

const TOAST_DURATION_MS = 1500
/** How long a toast is still on a person's mind once it has gone. */
const ECHO_MS = 1000

const notices = shallowReactive<Notices>({})

let timer: ReturnType<typeof setTimeout> | undefined
let toastEnd = 0
let isMounted = false

/** A Vue app of its own, so that notices survive navigation and work before the first page. */
function mountLayer(): void {
  if (isMounted) return
  isMounted = true
  createApp(NoticeLayer, { notices }).mount(document.body.appendChild(document.createElement('div')))
}

/** An empty text shows nothing; a later toast replaces the earlier. */
export function toast(toast: string | ToastOptions): void {
  const options = typeof toast === 'string' ? { text: toast } : toast
  if (!options.text) return
  const { duration = TOAST_DURATION_MS } = options
  mountLayer()
  clearTimeout(timer)
  notices.toast = { ...options }
  toastEnd = Date.now() + duration
  timer = setTimeout(() => (notices.toast = undefined), duration)
}

/** Whether the next toast would be taken for a correction of the last one. */
export const hasJustTold = (): boolean => Date.now() < toastEnd + ECHO_MS

/** For a person who asks anew, and would take silence for success. */
export const forgetToast = (): void => void (toastEnd = 0)

/** All callers share one indicator; any `hideLoading` closes it. */
export function showLoading(text = '', options: { mask?: boolean } = {}): void {
  mountLayer()
  notices.loading = { text, mask: options.mask ?? false }
}

export function hideLoading(): void {
  notices.loading = undefined
}

/** Returns what closes the indicator that shows now, but no later one. */
export function loadingHider(): () => void {
  const { loading } = notices
  return () => {
    if (notices.loading === loading) hideLoading()
  }
}

/** Whether the indicator blocks touches, so that only a dialog above it can be answered. */
export const isBlocked = (): boolean => notices.loading?.mask === true
