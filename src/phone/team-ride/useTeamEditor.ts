import { back, onLoad, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { replace } from '@/phone/core/routes'
import { useTeamRideStore } from './store'

/** For the pages that change the team. After a reload the store is empty, and no map lies below them. */
export function useTeamEditor() {
  const page = usePage()
  const store = useTeamRideStore()

  const team = useRecord(async () => {
    if (!store.teamData.uuid) await store.getRidingTeamInfo()
    if (!store.teamData.uuid && page.isVisible) await replace('/pages/teamRide/createOrJoinTeam')
    return store.teamData
  })

  async function toMap(): Promise<void> {
    if (page.isVisible) await (page.hasOpener ? back() : replace('/pages/teamRide/teamMap'))
  }

  onLoad(team.reload)

  return { store, team, toMap }
}
