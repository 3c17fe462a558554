import { onBeforeUnmount, type ShallowRef, watch } from 'vue'

/**
 * Counts the navigations inside a frame. The browser keeps one history for the whole window and exposes only its
 * length, so the count may be too low, but never too high.
 */
export function useFrameHistory(frame: Readonly<ShallowRef<HTMLIFrameElement | null>>) {
  let steps = 0
  let length = 0
  let isFirst = true

  /** Rewinds the history entries of a removed frame, on which the back key would do nothing. */
  function forget(): void {
    const left = steps
    if (left > 0) setTimeout(() => history.go(-left))
    steps = 0
    isFirst = true
  }
  watch(frame, forget, { flush: 'sync' })
  onBeforeUnmount(forget)

  return {
    canGoBack: () => steps > 0,
    back: () => history.back(),
    /** Call when a document has loaded. Returns whether it is the frame's first. */
    arrive(): boolean {
      const wasFirst = isFirst
      if (!wasFirst) steps = history.length > length ? steps + 1 : Math.max(0, steps - 1)
      length = history.length
      isFirst = false
      return wasFirst
    },
  }
}
