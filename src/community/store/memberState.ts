import { ref, type Ref, shallowRef, watch } from 'vue'
import { useLatest } from '@/kit/state'
import { storedMember } from '@/community/core/http'

const sessionChanges = shallowRef(0)

/** A `ref` that is reset at every login and logout: for whatever was loaded for the signed-in member. */
export function memberRef<T>(initial: () => T): Ref<T>
export function memberRef(initial: () => unknown): Ref {
  const state = ref(initial())
  watch(sessionChanges, () => (state.value = initial()), { flush: 'sync' })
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
