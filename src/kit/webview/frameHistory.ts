import { onBeforeUnmount, onScopeDispose, type ShallowRef, watch } from 'vue'
import { coverFrameEntries, onFrameEntriesDropped } from '@/kit/pages/browser'

/**
 * Counts the navigations inside a frame. The browser keeps one history for the whole window and exposes only its
 * length, so the count may be too low, but never too high.
 */
export function useFrameHistory(frame: Readonly<ShallowRef<HTMLIFrameElement | null>>) {
  let steps = 0
  let length = 0
  let isFirst = true
  let wasAway = false
  /** The count may be too low: a document came without a new entry, by a step back or in place of the last one. */
  let isUnsure = false

  /** Rewinds the history entries of a removed frame, on which the back key would do nothing. */
  function forget(): void {
    const left = steps
    if (isUnsure) setTimeout(() => coverFrameEntries(left))
    else if (left > 0) setTimeout(() => history.go(-left))
    steps = 0
    isUnsure = false
    isFirst = true
    wasAway = false
  }

  function startAgain(): void {
    steps = 0
    length = history.length
    // A new entry of the app leads back to the frame's document only once that has written to it.
    const own = frame.value?.contentDocument?.defaultView
    own?.history.replaceState(own.history.state, '')
  }

  watch(frame, forget, { flush: 'sync' })
  onScopeDispose(onFrameEntriesDropped(startAgain))
  onBeforeUnmount(forget)

  return {
    canGoBack: () => steps > 0,
    back: () => history.back(),
    /** Call when a document has loaded. Returns whether it is the frame's first. */
    arrive(): boolean {
      const wasFirst = isFirst
      const own = frame.value?.contentDocument?.defaultView
      if (!wasFirst) {
        const isNewEntry = history.length > length
        isUnsure ||= !isNewEntry && steps > 0 && !(own && cameByHistory(own))
        steps = isNewEntry ? steps + 1 : Math.max(0, steps - 1)
      }
      const handlesBack = !!own && 'onAppBack' in own
      // Sent on by an outside page, as after a payment: the back key must not lead into that again.
      if (wasAway && handlesBack && !cameByHistory(own)) {
        coverFrameEntries(Math.max(1, steps))
        steps = 0
        isUnsure = false
      }
      wasAway = !wasFirst && !handlesBack
      length = history.length
      isFirst = false
      return wasFirst
    },
  }
}

function cameByHistory({ performance }: Window): boolean {
  const [entry] = performance.getEntriesByType('navigation')
  return !!entry && 'type' in entry && entry.type === 'back_forward'
}
