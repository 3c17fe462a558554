/*
 * Defines the team and member records, whose types are derived from their readers, and the helpers
 * that compare and sort members. The store uses these to put the leader first and to tell a
 * changed profile from a mere movement.
 */
import { flag, number, record, text } from '@/kit/fields'

/** A team without a `uuid` stands for no team. `lng` and `lat` are its destination. */
export const readTeam = record({
  uuid: text,
  teamName: text,
  teamPwd: text,
  teamLeaderId: text,
  lng: number,
  lat: number,
  addressName: text,
})
export type TeamData = ReturnType<typeof readTeam>

export const NO_TEAM = readTeam({})

export const readMember = record({
  memberId: text,
  nickName: text,
  userImg: text,
  isLeader: flag,
  lng: number,
  lat: number,
})
export type TeamMember = ReturnType<typeof readMember>
/**
 * Leaves the coordinates out, so that riding on doesn't count as a change of profile.
 */
export type MemberProfile = Omit<TeamMember, 'lng' | 'lat'>

export type TeamFields = Pick<TeamData, 'teamName' | 'teamPwd'>
export type Destination = Pick<TeamData, 'lng' | 'lat' | 'addressName'>

/**
 * Either coordinate being 0 means no position: `lng` 120 with `lat` 0 is none.
 */
export const hasPosition = ({ lng, lat }: { lng: number; lat: number }): boolean => lng !== 0 && lat !== 0

/**
 * Order matters: the same members in another order count as different.
 */
export function haveSameProfiles(members: MemberProfile[], others: MemberProfile[]): boolean {
  return members.length === others.length && members.every((one, index) => isSameProfile(one, others[index]))
}

/**
 * A missing `other` already fails the first comparison, so the later ones need no `?.`.
 */
const isSameProfile = (one: MemberProfile, other?: MemberProfile): boolean =>
  one.memberId === other?.memberId &&
  one.nickName === other.nickName &&
  one.userImg === other.userImg &&
  one.isLeader === other.isLeader

/** The others keep their order. */
export function leaderFirst(members: TeamMember[]): TeamMember[] {
  return [...members.filter(({ isLeader }) => isLeader), ...members.filter(({ isLeader }) => !isLeader)]
}
