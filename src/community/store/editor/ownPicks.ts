import { computed, onScopeDispose, type Ref, shallowReactive } from 'vue'
import { draftRef } from '../memberState'

/**
 * What pickers choose for an editor. Another editor may open above it, so each has its own: the pickers read and change
 * the `newest`. `next` is what the one that opens next will start with.
 */
export function ownPicks<Pick>(none: () => Pick) {
  const next = draftRef(none)
  const open = shallowReactive<Ref<Pick>[]>([])
  const current = () => open.at(-1) ?? next
  const newest = computed({ get: () => current().value, set: (pick) => (current().value = pick) })

  /** For an editor that opens. */
  function start(): Ref<Pick> {
    const own = draftRef(none)
    own.value = next.value
    next.value = none()
    open.push(own)
    onScopeDispose(() => open.splice(open.indexOf(own), 1))
    return own
  }

  return { newest, next, start }
}
