import { computed, onScopeDispose, type Ref, shallowReactive, shallowRef } from 'vue'

/**
 * What pickers choose for an editor. Another editor may open above it, so each has its own: the pickers read and change
 * the `newest`. `next` is what the one that opens next will start with.
 */
export function ownPicks<Pick>(none: () => Pick) {
  const next: Ref<Pick> = shallowRef(none())
  const open = shallowReactive<Ref<Pick>[]>([])
  const current = () => open.at(-1) ?? next
  const newest = computed({ get: () => current().value, set: (pick) => (current().value = pick) })

  /** For an editor that opens. */
  function start(): Ref<Pick> {
    const own: Ref<Pick> = shallowRef(next.value)
    next.value = none()
    open.push(own)
    onScopeDispose(() => open.splice(open.indexOf(own), 1))
    return own
  }

  return { newest, next, start }
}
