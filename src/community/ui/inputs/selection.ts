import { computed, reactive, ref } from 'vue'

/** The ticked rows of a list. A row that leaves the list leaves the selection, too. */
export function useSelection(listedIds: () => string[], { startsTicked = false } = {}) {
  /** The rows that differ from how they start. */
  const flipped = ref(new Set<string>())

  const has = (id: string): boolean => flipped.value.has(id) !== startsTicked
  const hasAll = (ids: string[]): boolean => ids.length > 0 && ids.every(has)

  function toggle(ids: string[]): void {
    const isFlipped = hasAll(ids) === startsTicked
    for (const id of ids) flipped.value[isFlipped ? 'add' : 'delete'](id)
  }

  const ids = computed({
    get: () => listedIds().filter(has),
    set: (chosen) =>
      (flipped.value = new Set(startsTicked ? listedIds().filter((id) => !chosen.includes(id)) : chosen)),
  })
  const isAll = computed({
    get: () => hasAll(listedIds()),
    set: (isOn) => (ids.value = isOn ? listedIds() : []),
  })

  /** False where nothing can be ticked. */
  const hasRows = computed(() => listedIds().length > 0)

  return reactive({ ids, isAll, hasRows, has, hasAll, toggle, toggleAll: () => toggle(listedIds()) })
}
