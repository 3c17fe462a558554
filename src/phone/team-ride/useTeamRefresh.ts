import { ref } from 'vue'
import { usePage, usePolling } from '@/kit/pages'
import { replace } from '@/phone/core/routes'
import { useTeamRideStore } from './store'

const REFRESH_MS = 2000

/** Keeps the team and its members up to date while the page shows. A rider without a team is led on to find one. */
export function useTeamRefresh({ hasQuit }: { hasQuit: () => boolean }) {
  const page = usePage()
  const store = useTeamRideStore()
  const isUnreachable = ref(false)

  async function getTeamInfo(): Promise<void> {
    const team = await store.getRidingTeamInfo()
    if (!team || hasQuit()) return
    if (team.uuid) await store.getTeamMemberDetail()
    else if (page.isVisible) await replace('/pages/teamRide/createOrJoinTeam')
  }

  async function refresh(): Promise<void> {
    const [{ status }] = await Promise.allSettled([getTeamInfo()])
    isUnreachable.value = status === 'rejected'
  }

  usePolling(REFRESH_MS, refresh, { when: () => !hasQuit() })

  return { isUnreachable }
}
