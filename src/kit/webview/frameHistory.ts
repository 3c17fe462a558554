import { onBeforeUnmount, type ShallowRef, watch } from 'vue'

/**
 * How far the document in a frame has moved on from its address. The browser keeps one history for the whole window
 * and tells only its length: the count may be too low, never too high.
 */
export function useFrameHistory(frame: Readonly<ShallowRef<HTMLIFrameElement | null>>) {
  let steps = 0
  let length = 0
  let isFirst = true

  /** What a frame leaves behind would be steps back that lead nowhere. They can be undone once it is gone. */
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
    /** A document has loaded: true for the address itself. */
    arrive(): boolean {
      const wasFirst = isFirst
      if (!wasFirst) steps = history.length > length ? steps + 1 : Math.max(0, steps - 1)
      length = history.length
      isFirst = false
      return wasFirst
    },
  }
}
