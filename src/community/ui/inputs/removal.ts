import { toast } from '@/kit/feedback'
import { showFailure, useAction } from '@/kit/state'
import { needsLogin } from '@/community/core/http'
import { spinUntil } from '../page/spinner'

interface Removal {
  listedIds: () => string[]
  remove: (ids: string[]) => Promise<unknown>
  reload: () => unknown
  failureText: () => string
}

/** Removes rows of a list that are swiped away, or marked in its edit mode. The mode ends with the last marked row. */
export function useRemoval(
  marks: { isOn: boolean; ids: string[] },
  { listedIds, remove, reload, failureText }: Removal,
) {
  return useAction(
    async (ids: string[]) => {
      const listed = listedIds().filter((id) => ids.includes(id))
      if (!listed.length) return
      const wasOn = marks.isOn
      // Some may be gone even if it fails, and all of them if only its answer got lost.
      await spinUntil(remove(listed).finally(reload)).catch((reason) => {
        if (listedIds().some((id) => listed.includes(id))) throw reason
      })
      // Other marked rows have yet to be removed.
      marks.ids = marks.ids.filter((id) => !listed.includes(id))
      if (wasOn && !marks.ids.length) marks.isOn = false
    },
    {
      inTurn: true,
      onFailure: (reason) => (needsLogin(reason) ? showFailure(reason) : toast(failureText())),
    },
  )
}
