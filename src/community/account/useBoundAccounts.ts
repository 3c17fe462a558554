import { useRecord } from '@/kit/state'
import type { AccountBindInfo } from '@/community/api/account'
import { useAccount } from '@/community/store'
import { onMemberLoad } from '@/community/ui/login/memberPage'

/** The member's bound contacts, loaded with the page. The store gets them, too. */
export function useBoundAccounts(onLoaded?: (bound: AccountBindInfo) => void) {
  const account = useAccount()
  const record = useRecord(async () => {
    await account.getBindAccount()
    onLoaded?.(account.accountBindInfo)
    return account.accountBindInfo
  })
  onMemberLoad(record.reload)
  return record
}
