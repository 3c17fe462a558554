import { endWithOwner } from '@/kit/pages/current'

export interface LatestOptions {
  /** What the requests are about, such as the current vehicle. A response is stale once this has changed. */
  subject?: () => unknown
  /**
   * For polled requests: a response is stale only once a newer one has arrived. Otherwise a network slower than the
   * polling would never deliver any.
   */
  polled?: boolean
}

/**
 * Guards against stale responses. All of them are stale once the page or component has ended.
 *
 *     const isLatest = latest.start()
 *     const places = await searchPlaces(text)
 *     if (!isLatest()) return
 */
export function useLatest({ subject, polled = false }: LatestOptions = {}) {
  let started = 0
  let oldestValid = 0

  /** Call it before the request; the returned function tells whether its response is still the latest one. */
  function start(): () => boolean {
    const request = ++started
    const subjectAtStart = subject?.()
    if (!polled) oldestValid = Math.max(oldestValid, request)
    return () => {
      if (request < oldestValid || subject?.() !== subjectAtStart) return false
      oldestValid = request
      return true
    }
  }

  /** Makes all requests under way stale. */
  function cancel(): void {
    oldestValid = Math.max(oldestValid, started + 1)
  }

  endWithOwner(() => (oldestValid = Infinity))

  return { start, cancel }
}
