import { getCurrentPages, type OpenOptions } from '@/kit/pages'
import { open, type SubRoute } from '@/phone/core/routes'

/** Taps this close together count as one; taps that open the same page do for longer. */
const BURST_MS = 320
const REPEAT_MS = 1000

let last = { time: 0, route: '' }

export function isDvrNavLocked(): boolean {
  return Date.now() - last.time < BURST_MS
}

export function releaseDvrNavLock(): void {
  last = { time: 0, route: '' }
}

/** Opens a page of the dash cam once, however often it is tapped; false for a tap that was ignored. */
export function navigateDvrOnce<To extends SubRoute>(route: To, options?: OpenOptions<NoInfer<To>>): boolean {
  const isRepeated = route === last.route && Date.now() - last.time < REPEAT_MS
  if (isDvrNavLocked() || isRepeated || `/${getCurrentPages().at(-1)?.route}` === route) return false
  last = { time: Date.now(), route }
  open(route, options).catch(releaseDvrNavLock)
  return true
}
