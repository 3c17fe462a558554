import { useRecord } from '@/kit/state'
import { getMyScore } from '@/community/api/signIn'
import { onLaunched } from '@/community/core/launched'
import { useSession } from '@/community/store'
import { onShowOrLateSave } from '@/community/ui/page/lateSaves'

/** The member's kinds of points, loaded whenever the page shows. A guest has none. */
export function useBalances() {
  const balances = useRecord(
    async () => {
      await onLaunched
      return useSession().hasLogin ? getMyScore() : []
    },
    { quiet: true },
  )
  onShowOrLateSave(() => balances.reload())
  return balances
}
