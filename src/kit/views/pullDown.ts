/*
 * Turns a downward touch on a scroller into a refresh. A touch counts only if it starts at the top
 * while no refresh runs; its first move decides whether it is a pull, and letting go past the
 * threshold emits `pulledDown` and calls `refresh`. The returned `distance` follows the pull while
 * it is held, then rests at the threshold as long as `isRefreshing` says so.
 */
import { computed, ref, type Ref, watch } from 'vue'
import { bus } from '@/kit/bus'
import { forgetToast } from '@/kit/feedback/notices'

declare module '@/kit/bus' {
  interface BusEvents {
    /** Somebody asks for everything on the screen anew. */
    pulledDown: []
  }
}

/** How far a pull must go to refresh; the indicator rests there meanwhile. */
const REFRESH_PULL_PX = 56
const MAX_PULL_PX = 96

/** Pull to refresh, by touch only. */
export function usePullDown(
  scroller: Readonly<Ref<HTMLElement | undefined | null>>,
  options: { isOff: () => boolean; isRefreshing: () => boolean; refresh: () => void },
) {
  const pulled = ref(0)
  const isHeld = ref(false)
  const distance = computed(() => {
    if (isHeld.value) return pulled.value
    return options.isRefreshing() ? REFRESH_PULL_PX : 0
  })
  let from: { x: number; y: number } | undefined

  /** A list inside scrolls back to its own top first. */
  function isAtTop(touched: EventTarget | null): boolean {
    for (let element = touched; element instanceof Element; element = element.parentElement) {
      if (element.scrollTop > 0) return false
      if (element === scroller.value) break
    }
    return true
  }

  function start({ touches, target }: TouchEvent): void {
    const touch = touches[0]
    const isReady = isAtTop(target) && !options.isOff() && !options.isRefreshing()
    from = isReady && touch ? { x: touch.clientX, y: touch.clientY } : undefined
  }

  function move(event: TouchEvent): void {
    const touch = event.touches[0]
    if (!from || !touch) return
    const down = touch.clientY - from.y
    // Only the first move is judged: going up, or more sideways than down, drops this touch until
    // the next touchstart. A pull once held may go back up, down to 0.
    if (!isHeld.value && (down <= 0 || Math.abs(touch.clientX - from.x) > down)) {
      from = undefined
      return
    }
    isHeld.value = true
    // The pull flattens out towards `MAX_PULL_PX`: 100 px of finger give about 45, 160 give about
    // 61.
    pulled.value = Math.max(0, MAX_PULL_PX * (1 - Math.exp(-down / 160)))
    if (event.cancelable) event.preventDefault()
  }

  function end(): void {
    if (isHeld.value && pulled.value >= REFRESH_PULL_PX) {
      forgetToast()
      bus.emit('pulledDown')
      options.refresh()
    }
    reset()
  }

  function reset(): void {
    isHeld.value = false
    from = undefined
  }

  watch(
    scroller,
    (element, _, onCleanup) => {
      const listen = new AbortController()
      element?.addEventListener('touchstart', start, { signal: listen.signal, passive: true })
      // Not passive, as the browser would then ignore the `preventDefault` by which `move` holds
      // back its scrolling.
      element?.addEventListener('touchmove', move, { signal: listen.signal, passive: false })
      element?.addEventListener('touchend', end, listen)
      element?.addEventListener('touchcancel', reset, listen)
      onCleanup(() => listen.abort())
    },
    { immediate: true, flush: 'post' },
  )

  return { distance, isHeld, willRefresh: computed(() => isHeld.value && pulled.value >= REFRESH_PULL_PX) }
}
