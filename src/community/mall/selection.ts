import { computed, reactive, ref } from 'vue'

/** Which rows of a list are ticked. A row that leaves the list leaves the selection, too. */
export function useSelection(allIds: () => string[], { startsTicked = false } = {}) {
  /** The rows that differ from how they start. */
  const flipped = ref(new Set<string>())

  const has = (id: string): boolean => flipped.value.has(id) !== startsTicked
  const hasAll = (ids: string[]): boolean => ids.length > 0 && ids.every(has)

  function toggle(ids: string[]): void {
    const isFlipped = hasAll(ids) === startsTicked
    for (const id of ids) flipped.value[isFlipped ? 'add' : 'delete'](id)
  }

  return reactive({
    ids: computed(() => allIds().filter(has)),
    allChecked: computed(() => hasAll(allIds())),
    has,
    hasAll,
    toggle,
    toggleAll: () => toggle(allIds()),
    reset: () => flipped.value.clear(),
  })
}
