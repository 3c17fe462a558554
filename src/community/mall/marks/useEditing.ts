import { reactive, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { useSelection } from '@/community/ui/inputs/selection'
import { spinUntil } from '@/community/ui/page/spinner'

/** Ticking and deleting the rows of a list. */
export function useEditing(
  list: { update(): unknown },
  allIds: () => string[],
  remove: (ids: string[]) => Promise<unknown>,
) {
  const isOn = ref(false)
  const selection = useSelection(allIds)

  const deleteFav = useAction(
    async (ids: string[]) => {
      if (!ids.length) return
      // Some may be gone even if it fails, and all of them if only its answer got lost.
      await spinUntil(remove(ids).finally(list.update)).catch((reason) => {
        if (allIds().some((id) => ids.includes(id))) throw reason
      })
      isOn.value = false
      selection.ids = []
    },
    { inTurn: true, onFailure: () => toast(t('marks.deleteFailed')) },
  )

  return reactive({ isOn, selection, deleteFav, toggle: () => void (isOn.value = !isOn.value) })
}

export type Editing = ReturnType<typeof useEditing>
