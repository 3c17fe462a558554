import { ref } from 'vue'
import { toast } from '@/kit/feedback'
import { usePage, usePolling } from '@/kit/pages'
import { t } from '@/kit/text'
import { withTimeout } from '@/kit/timeout'
import { replace } from '@/phone/core/routes'
import { useTeamRideStore } from './store'

const REFRESH_MS = 2000
/** Well before a request times out, so that one lost answer doesn't leave the riders standing on the map. */
const MAX_REFRESH_MS = 6000

/** Keeps the team and its members up to date while the page shows. A rider without a team is led on to find one. */
export function useTeamRefresh({ hasQuit }: { hasQuit: () => boolean }) {
  const page = usePage()
  const store = useTeamRideStore()
  const isUnreachable = ref(false)
  let hadTeam = store.teamData.uuid !== ''

  async function getTeamInfo(): Promise<void> {
    const team = await store.getRidingTeamInfo()
    if (!team || hasQuit()) return
    if (team.uuid) {
      hadTeam = true
      await store.getTeamMemberDetail()
    } else if (page.isVisible) {
      if (hadTeam) toast(t('team.over'))
      await replace('/pages/teamRide/createOrJoinTeam')
    }
  }

  async function refresh(): Promise<void> {
    const [{ status }] = await Promise.allSettled([withTimeout(getTeamInfo(), MAX_REFRESH_MS)])
    isUnreachable.value = status === 'rejected'
  }

  usePolling(REFRESH_MS, refresh, { when: () => !hasQuit() })

  return { isUnreachable }
}
