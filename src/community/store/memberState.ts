import { ref, type Ref, shallowRef, watch, type WatchSource } from 'vue'
import { useLatest } from '@/kit/state'
import { storedMember } from '@/community/core/http'

const sessionChanges = shallowRef(0)
const memberChanges = shallowRef(0)

/** A `ref` that is reset at every login and logout: for whatever was loaded for the signed-in member. */
export const memberRef = <T>(initial: () => T): Ref<T> => resetOn(sessionChanges, initial)

/** A `ref` that survives an expired session and is reset when another member logs in: for work in an editor. */
export const draftRef = <T>(initial: () => T): Ref<T> => resetOn(memberChanges, initial)

function resetOn<T>(change: WatchSource, initial: () => T): Ref<T>
function resetOn(change: WatchSource, initial: () => unknown): Ref {
  const state = ref(initial())
  watch(change, () => (state.value = initial()), { flush: 'sync' })
  return state
}

/**
 * `useLatest` for a member's data: a response is also stale once somebody else is logged in. The same member's session may
 * be renewed meanwhile, by another document.
 */
export function useLatestInSession() {
  return useLatest({ subject: storedMember, polled: true })
}

/** For the session store only: resets every `memberRef`. */
export function resetMemberState(): void {
  sessionChanges.value++
}

/** For the session store only: resets every `draftRef`. */
export function resetDrafts(): void {
  memberChanges.value++
}
