import { computed } from 'vue'
import { onShow } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { showCommunity } from '@/phone/community-host'
import { usePollingStore } from '@/phone/store/polling'
import { getCurrentUserInfoWithAgr } from './api'
import { useSessionUser } from './useSessionUser'

/** Who is logged in, as the me tab shows it. */
export function useUserCard() {
  const polling = usePollingStore()
  const { userData, showSavedUser, refreshUser } = useSessionUser()
  const counters = useRecord(getCurrentUserInfoWithAgr, { quiet: true })

  onShow(() => {
    void showSavedUser()
    if (!userData.value) return
    // The saved user stays on screen if the request fails.
    refreshUser().catch(() => {})
    if (showCommunity) void counters.reload()
    polling.loopGetData()
  })

  return { userData, agrUserInfo: computed(() => counters.data) }
}
