import { computed, reactive, ref } from 'vue'

/** The ticked rows of a list. A row that leaves the list leaves the selection, too. */
export function useSelection(listedIds: () => string[]) {
  const ticked = ref<string[]>([])

  const ids = computed({
    get: () => listedIds().filter((id) => ticked.value.includes(id)),
    set: (chosen) => (ticked.value = chosen),
  })
  const isAll = computed({
    get: () => ids.value.length > 0 && ids.value.length === listedIds().length,
    set: (isOn) => (ticked.value = isOn ? listedIds() : []),
  })

  return reactive({ ids, isAll })
}
