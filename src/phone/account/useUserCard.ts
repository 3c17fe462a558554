import { computed } from 'vue'
import { bus } from '@/kit/bus'
import { onShow, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { showCommunity } from '@/phone/community-host'
import { usePollingStore } from '@/phone/store/polling'
import { getCurrentUserInfoWithAgr } from './api'
import { useSessionUser } from './useSessionUser'

/** Who is logged in, as the me tab shows it. */
export function useUserCard() {
  const page = usePage()
  const polling = usePollingStore()
  const { userData, showSavedUser, refreshUser } = useSessionUser()
  const counters = useRecord(getCurrentUserInfoWithAgr, { quiet: true })

  function showUser(): void {
    void showSavedUser()
    // The saved user stays on screen if the request fails.
    if (userData.value) refreshUser().catch(() => {})
  }

  // A rider can be back here before a change has been stored.
  bus.on('profileChanged', () => page.isVisible && showUser())
  onShow(() => {
    showUser()
    if (!userData.value) return
    if (showCommunity) void counters.reload()
    polling.loopGetData()
  })

  return { userData, agrUserInfo: computed(() => counters.data) }
}
