import { computed, reactive, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'

export type Selection<Row extends { id: string }> = ReturnType<typeof useSelection<Row>>

/** The selection mode of a list of recordings. */
export function useSelection<Row extends { id: string }>(rows: () => Row[]) {
  const editing = ref(false)
  const ids = reactive(new Set<string>())

  function cancelEdit(): void {
    editing.value = false
    ids.clear()
  }

  /** Runs with the selected rows in the list's order, or asks for a selection. */
  function withSelected(run: (selected: Row[]) => unknown): void {
    const selected = rows().filter(({ id }) => ids.has(id))
    if (selected.length) run(selected)
    else toast(t('dvr.selectFirst'))
  }

  return reactive({
    editing,
    /** Undefined outside selection mode. */
    selectedIds: computed<ReadonlySet<string> | undefined>(() => (editing.value ? ids : undefined)),
    toggle: ({ id }: Row) => ids.delete(id) || ids.add(id),
    startEdit: () => void (editing.value = true),
    cancelEdit,
    withSelected,
  })
}
