import { reactive, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { showFailure, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import { needsLogin } from '@/community/core/http'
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
      const wasOn = isOn.value
      // Some may be gone even if it fails, and all of them if only its answer got lost.
      await spinUntil(remove(ids).finally(list.update)).catch((reason) => {
        if (allIds().some((id) => ids.includes(id))) throw reason
      })
      // Other marked rows have yet to be deleted.
      selection.ids = selection.ids.filter((id) => !ids.includes(id))
      if (wasOn && !selection.ids.length) isOn.value = false
    },
    {
      inTurn: true,
      onFailure: (reason) => (needsLogin(reason) ? showFailure(reason) : toast(t('marks.deleteFailed'))),
    },
  )

  return reactive({ isOn, selection, deleteFav, toggle: () => void (isOn.value = !isOn.value) })
}

export type Editing = ReturnType<typeof useEditing>
