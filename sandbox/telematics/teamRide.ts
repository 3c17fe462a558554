/*
 * Runs group rides: riders found a team or join one by its password, and the leader edits it, sets
 * the destination and removes members. The checks build on each other: ownTeam confirms
 * membership, ledTeam adds leadership, and newMember demands that the rider has no team yet. Teams
 * live in the world's teams store and are changed in place, so the next request sees the result.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, refuse, type RiderCall, type Situations } from '../frame'
import { riders } from '../world/riders'
import { type Team, teams } from '../world/teams'
import type { World } from '../world/world'

/**
 * The destination is flattened into the record. Spreading an undefined one adds no fields.
 */
function teamRecord({ uuid, teamName, teamPwd, teamLeaderId, destination }: Team) {
  return { uuid, teamName, teamPwd, teamLeaderId, ...destination }
}

function ownTeam({ world, rider, data }: RiderCall): Team {
  const team = teams(world).of(rider)
  // The team is found by rider and only then compared with the uuid sent, so another team's uuid
  // is refused like an unknown one.
  return team && team.uuid === (data.uuid ?? data.teamUuid) ? team : refuse(500, '您不在该队伍中')
}

function ledTeam(call: RiderCall): Team {
  const team = ownTeam(call)
  return team.teamLeaderId === call.rider.userId ? team : refuse(500, '只有队长可以操作')
}

function newMember({ world, rider }: RiderCall) {
  return teams(world).of(rider) ? refuse(500, '您已在队伍中') : teams(world).memberOf(rider)
}

const withPassword = ({ world, data }: RiderCall) =>
  teams(world).all.find(({ teamPwd }) => teamPwd === data.teamPwd)

export default answers({
  'POST /openApi/ridingTeamApi/getRidingTeamInfo'({ world, rider }) {
    const team = teams(world).of(rider)
    return team && teamRecord(team)
  },
  'POST /openApi/ridingTeamApi/getTeamMemberDetail'(call) {
    const { members, teamLeaderId } = ownTeam(call)
    // position is taken off its member and called on its own, so it must not depend on this.
    return members
      .filter((member) => member.isPresent(call.now))
      .map(({ memberId, nickName, userImg, position }) => ({
        memberId,
        nickName,
        userImg: userImg && new URL(userImg, call.origin).href,
        isLeader: Number(memberId === teamLeaderId),
        ...position(call.now),
      }))
  },
  'POST /openApi/ridingTeamApi/createTeam'(call) {
    const name = asText(call.data.teamName) || refuse(500, '队伍名称不能为空')
    // newMember runs before found, so a rider who already has a team is refused before a second
    // one is created.
    const team = teams(call.world).found(name, newMember(call))
    teams(call.world).invite(team)
    return teamRecord(team)
  },
  'POST /openApi/ridingTeamApi/joinTeam'(call) {
    const team = withPassword(call) ?? refuse(500, '队伍密码不正确')
    // A refusal in newMember comes before the push and leaves the members unchanged.
    team.members.push(newMember(call))
    return teamRecord(team)
  },
  'POST /openApi/ridingTeamApi/updateTeam'(call) {
    const team = ledTeam(call)
    // Without a match the team stands in for itself, so an unused password, its own or none at all
    // passes. If another team has '1111', sending '1111' is refused. This comes before the
    // assignments, so a refusal changes nothing.
    if ((withPassword(call) ?? team) !== team) refuse(500, '该密码已被其他队伍使用')
    // Empty text keeps the current name, and the next line does the same for the password.
    team.teamName = asText(call.data.teamName) || team.teamName
    team.teamPwd = asText(call.data.teamPwd) || team.teamPwd
    return teamRecord(team)
  },
  'POST /openApi/ridingTeamApi/setDestination'(call) {
    const team = ledTeam(call)
    const { lng, lat, addressName } = call.data
    team.destination = { lng: asNumber(lng), lat: asNumber(lat), addressName: asText(addressName) }
    return teamRecord(team)
  },
  'POST /openApi/ridingTeamApi/deleteTeamMember': (call) =>
    teams(call.world).remove(ledTeam(call), asText(call.data.memberId)),
  'POST /openApi/ridingTeamApi/exitTeam': (call) =>
    teams(call.world).remove(ownTeam(call), call.rider.userId),
})

function leadTeam(world: World, size: number): void {
  const rider = riders(world).all[0]!
  const known = teams(world)
  // Reuses the rider's team if there is one, so going from 5 to 50 works on the same team.
  known.gather(known.of(rider) ?? known.found('周末跑山', known.memberOf(rider)), size)
}

export const situations: Situations = {
  'leading a team': (world) => leadTeam(world, 5),
  'leading a team of 50': (world) => leadTeam(world, 50),
}

const leading = { situations: ['leading a team'] }

export const examples: Examples = {
  'pages/teamRide/teamMap': [leading, { name: 'without a team', leadsTo: 'pages/teamRide/createOrJoinTeam' }],
  'pages/teamRide/createOrJoinTeam': { name: 'joining', taps: ['app.joinATeam'] },
  'pages/teamRide/editTeam': leading,
  'pages/teamRide/editDest': leading,
}
