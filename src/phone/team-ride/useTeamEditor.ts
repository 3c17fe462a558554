import { back, onLoad, usePage, useUntilVisible } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { replace } from '@/phone/core/routes'
import { useTeamRideStore } from './store'

/** For the pages that change the team. After a reload the store is empty, and no map lies below them. */
export function useTeamEditor() {
  const page = usePage()
  const untilVisible = useUntilVisible()
  const store = useTeamRideStore()

  const team = useRecord(async () => {
    if (!store.teamData.uuid) await store.getRidingTeamInfo()
    await untilVisible()
    if (!store.teamData.uuid) await replace('/pages/teamRide/createOrJoinTeam')
    return store.teamData
  })

  async function toMap(): Promise<void> {
    await untilVisible()
    await (page.hasOpener ? back() : replace('/pages/teamRide/teamMap'))
  }

  onLoad(team.reload)

  return { store, team, toMap }
}
