/*
 * Couples the ticked rows of a list with their deletion. Both share one editing flag and one set
 * of ids, so a deletion can end the editing that led to it.
 */
import { reactive, ref, toRef } from 'vue'
import { t } from '@/kit/text'
import { useRemoval } from '@/community/ui/inputs/removal'
import { useSelection } from '@/community/ui/inputs/selection'

/** Ticking and deleting the rows of a list. */
export function useEditing(
  list: { update(): unknown },
  allIds: () => string[],
  remove: (ids: string[]) => Promise<unknown>,
) {
  const isOn = ref(false)
  const selection = useSelection(allIds)

  // `toRef` keeps `ids` tied to the selection; a plain read would pass on a snapshot.
  const deleteFav = useRemoval(reactive({ isOn, ids: toRef(selection, 'ids') }), {
    listedIds: allIds,
    remove,
    reload: () => list.update(),
    failureText: () => t('marks.deleteFailed'),
  })

  return reactive({ isOn, selection, deleteFav, toggle: () => void (isOn.value = !isOn.value) })
}

export type Editing = ReturnType<typeof useEditing>
