import { onScopeDispose, ref } from 'vue'

/** A finger that scrolls the page has moved on by then. */
const SETTLE = 120
/** How long it stays down, in ms. */
export const HOLD = 1000

interface HoldOptions {
  isOff: () => boolean
  /** Whether the press may count. */
  isAllowed: () => Promise<boolean>
  done: () => void
}

/** A long press on whatever passes its pointer events on to `press` and `release`. */
export function useHold({ isOff, isAllowed, done }: HoldOptions) {
  const isHolding = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined
  let presses = 0

  function press(): void {
    // A second finger starts the press anew.
    release()
    if (isOff()) return
    const mine = ++presses
    timer = setTimeout(async () => {
      if (!(await isAllowed()) || mine !== presses || isOff()) return
      isHolding.value = true
      timer = setTimeout(complete, HOLD)
    }, SETTLE)
  }

  function complete(): void {
    release()
    if (!isOff()) done()
  }

  function release(): void {
    presses++
    clearTimeout(timer)
    isHolding.value = false
  }
  onScopeDispose(release)

  return { isHolding, press, release }
}
