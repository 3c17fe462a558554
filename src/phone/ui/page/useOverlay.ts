import { back, onBackRequest, onReady, onShow, usePage } from '@/kit/pages'
import { relaunch, VEHICLE_TAB } from '@/phone/core/routes'

/**
 * For overlay pages. Only the page can close itself, and the back key too when `takesBack` is set.
 */
export function useOverlay({ takesBack = false } = {}) {
  const page = usePage()
  let isDone = false

  /** Waits while another page lies on top. */
  async function leave(): Promise<void> {
    if (isDone) return
    isDone = true
    if (page.isVisible) await back()
  }

  onBackRequest(() => takesBack || isDone)
  onShow(() => isDone && void back())
  // Opened directly by its URL, it has no content to show.
  onReady(() => !page.hasOpener && void relaunch(VEHICLE_TAB))

  return { leave }
}
