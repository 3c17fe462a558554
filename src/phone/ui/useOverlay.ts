import { back, onBackRequest, onReady, onShow, onUnload, relaunch, usePage } from '@/kit/pages'
import { VEHICLE_TAB } from '@/phone/core/app'

/**
 * A page that lies over the others. Nobody closes it but itself, unless it takes the back key; its opener hears
 * `closed`.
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
  onUnload(() => page.channel.emit('closed'))
  // Opened by its address it has nothing to say.
  onReady(() => !page.hasOpener && void relaunch(VEHICLE_TAB))

  return { channel: page.channel, leave }
}
