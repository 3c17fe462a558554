import { computed, ref, type Ref, watch } from 'vue'

/** Px that a pull needs to count, and where the indicator rests while the content is refreshed. */
const PULL_REST = 56
const LONGEST = 96

/** Pulling the content down at its top. Touch only: a mouse scrolls by its wheel. */
export function usePullDown(
  scroller: Readonly<Ref<HTMLElement | undefined | null>>,
  options: { isOff: () => boolean; isRefreshing: () => boolean; refresh: () => void },
) {
  const pulled = ref(0)
  const isHeld = ref(false)
  const distance = computed(() => {
    if (isHeld.value) return pulled.value
    return options.isRefreshing() ? PULL_REST : 0
  })
  let from: { x: number; y: number } | undefined

  function start({ touches }: TouchEvent): void {
    const touch = touches[0]
    const isReady = scroller.value?.scrollTop === 0 && !options.isOff() && !options.isRefreshing()
    from = isReady && touch ? { x: touch.clientX, y: touch.clientY } : undefined
  }

  function move(event: TouchEvent): void {
    const touch = event.touches[0]
    if (!from || !touch) return
    const down = touch.clientY - from.y
    if (!isHeld.value && (down <= 0 || Math.abs(touch.clientX - from.x) > down)) {
      from = undefined
      return
    }
    isHeld.value = true
    pulled.value = Math.max(0, LONGEST * (1 - Math.exp(-down / 160)))
    if (event.cancelable) event.preventDefault()
  }

  function end(): void {
    if (isHeld.value && pulled.value >= PULL_REST) options.refresh()
    isHeld.value = false
    from = undefined
  }

  watch(
    scroller,
    (element, _, onCleanup) => {
      const listen = new AbortController()
      element?.addEventListener('touchstart', start, { signal: listen.signal, passive: true })
      element?.addEventListener('touchmove', move, { signal: listen.signal, passive: false })
      element?.addEventListener('touchend', end, listen)
      element?.addEventListener('touchcancel', end, listen)
      onCleanup(() => listen.abort())
    },
    { immediate: true, flush: 'post' },
  )

  return { distance, isHeld, willRefresh: computed(() => pulled.value >= PULL_REST) }
}
