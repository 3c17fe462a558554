import { onScopeDispose, ref } from 'vue'
import { useLatest } from '@/kit/state'

/** A touch that turns into a scroll is cancelled within this time. */
const PRESS_DELAY_MS = 120
export const HOLD_DURATION_MS = 1000

interface HoldOptions {
  isOff: () => boolean
  /** Asked when a press begins; false ignores the press. */
  isAllowed: () => Promise<boolean>
  done: () => void
}

/** Detects a long press. The element passes its pointer events to `press` and `release`. */
export function useHold({ isOff, isAllowed, done }: HoldOptions) {
  const isHolding = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  const latest = useLatest()

  function press(): void {
    // A second finger restarts the press.
    release()
    if (isOff()) return
    const isLatest = latest.start()
    timer = setTimeout(async () => {
      if (!(await isAllowed()) || !isLatest() || isOff()) return
      isHolding.value = true
      timer = setTimeout(complete, HOLD_DURATION_MS)
    }, PRESS_DELAY_MS)
  }

  function complete(): void {
    release()
    if (!isOff()) done()
  }

  function release(): void {
    latest.cancel()
    clearTimeout(timer)
    isHolding.value = false
  }
  onScopeDispose(release)

  return { isHolding, press, release }
}
