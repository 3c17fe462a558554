import { onScopeDispose } from 'vue'
import { closeDialogs } from '@/kit/pages'

const refusals = new Set<() => boolean>()

/**
 * For a page that the rider mustn't be led away from at times. `refuse` then says why, and returns true. It is asked
 * before a tapped push, widget button or link from outside opens anything; a logout is never refused.
 */
export function refuseInterruptions(refuse: () => boolean): void {
  refusals.add(refuse)
  onScopeDispose(() => refusals.delete(refuse))
}

/**
 * What was tapped is dropped if this returns false. Otherwise an open question or picture is given up, which would cover
 * the page that opens.
 */
export function interrupt(): boolean {
  if ([...refusals].some((refuse) => refuse())) return false
  closeDialogs()
  return true
}
