import { onShow } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { getMyScore } from '@/community/api/signIn'
import { onLaunched } from '@/community/core/launched'
import { useSession } from '@/community/store'

/** The member's kinds of points, loaded whenever the page shows. A guest has none. */
export function useBalances() {
  const balances = useRecord(
    async () => {
      await onLaunched
      return useSession().hasLogin ? getMyScore() : []
    },
    { quiet: true },
  )
  onShow(() => balances.reload())
  return balances
}
