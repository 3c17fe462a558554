import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { bus } from '@/kit/bus'
import { UserUtil } from '@/phone/core/http'
import * as api from './api'
import {
  type Destination,
  haveSameProfiles,
  leaderFirst,
  type MemberProfile,
  NO_TEAM,
  type TeamData,
  type TeamFields,
  type TeamMember,
} from './model'

/** The one team that the rider belongs to, and its members. A failed action rejects and changes nothing. */
export const useTeamRideStore = defineStore('teamRide', () => {
  const teamData = shallowRef(NO_TEAM)
  const teamNumbers = shallowRef<TeamMember[]>([])
  /** Counts the rider's own changes: a refresh that began before one would undo it. */
  let changes = 0

  const isTeamLeader = computed(() => teamData.value.teamLeaderId === UserUtil.get()?.userId)
  /** Stays the same list while the members only ride on, so that most refreshes render nothing. */
  const profiles = computed<MemberProfile[]>((shown = []) =>
    haveSameProfiles(shown, teamNumbers.value) ? shown : teamNumbers.value,
  )

  function reset(): void {
    changes++
    teamData.value = NO_TEAM
    teamNumbers.value = []
  }

  async function change(request: Promise<TeamData>): Promise<void> {
    const userId = UserUtil.get()?.userId
    const team = await request
    if (!team.uuid || userId !== UserUtil.get()?.userId) return
    changes++
    if (team.uuid !== teamData.value.uuid) teamNumbers.value = []
    teamData.value = team
  }

  /** Resolves with undefined when the response is stale. */
  async function getRidingTeamInfo(): Promise<TeamData | undefined> {
    const changesAtStart = changes
    const team = await api.getRidingTeamInfo(UserUtil.get()?.userId)
    if (changes !== changesAtStart) return undefined
    // Most refreshes bring the same team, which needn't be drawn again.
    if (JSON.stringify(team) !== JSON.stringify(teamData.value)) teamData.value = team.uuid ? team : NO_TEAM
    return teamData.value
  }

  async function getTeamMemberDetail(): Promise<void> {
    const changesAtStart = changes
    const members = await api.getTeamMemberDetail(teamData.value.uuid)
    if (changes === changesAtStart) teamNumbers.value = leaderFirst(members)
  }

  return {
    teamData,
    teamNumbers,
    isTeamLeader,
    profiles,
    reset,
    getRidingTeamInfo,
    getTeamMemberDetail,
    createTeam: (teamName: string) => change(api.createTeam({ teamName, teamPwd: '' })),
    joinTeam: (teamPwd: string) => change(api.joinTeam(teamPwd)),
    updateTeam: (fields: TeamFields) => change(api.updateTeam(teamData.value.uuid, fields)),
    setDestination: (destination: Destination) =>
      change(api.setDestination(teamData.value.uuid, destination)),
    exitTeam: () => api.exitTeam(teamData.value.uuid).then(reset),
    async deleteTeamMember(memberId: string) {
      await api.deleteTeamMember(teamData.value.uuid, memberId)
      changes++
    },
  }
})

// Outside the store's setup, where the listener would end with the page that first used the store.
bus.on('USER_LOGIN_OUT', () => useTeamRideStore().reset())
