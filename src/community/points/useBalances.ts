import { useRecord } from '@/kit/state'
import { getMyScore } from '@/community/api/signIn'
import { onLaunched } from '@/community/core/launched'
import { useSession } from '@/community/store'
import { onShowOrLateSave } from '@/community/ui/page/lateSaves'

/** The balances of the member's points, loaded whenever the page shows. A guest has none. */
export function useBalances(load = getMyScore) {
  const balances = useRecord(
    async () => {
      await onLaunched
      return useSession().hasLogin ? load() : []
    },
    { quiet: true },
  )
  onShowOrLateSave(() => balances.reload())
  return balances
}
