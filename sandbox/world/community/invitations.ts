import { riders } from '../riders'
import { part, type World } from '../world'
import { ledger, toCents } from './ledger'
import { type Member, members } from './members'

export const INVITATION_POINTS = 50

export interface Invitation {
  member: Member
  /** The uid of who invited them. */
  inviter: string
  time: number
}

/** The oldest first. The first rider has brought in twelve members, and three of those have brought in five more. */
const invitations = part((world): Invitation[] => {
  const { all } = members(world)
  const first = riders(world).all[0]?.userId ?? ''
  const later = all
    .filter(({ uid }) => !riders(world).byId(uid))
    .sort((a, b) => a.add_time - b.add_time)
    .slice(-17)
  return later.map((member, place) => ({
    member,
    inviter: place < 12 ? first : (later[place % 3]?.uid ?? first),
    time: member.add_time * 1000,
  }))
})

/** The newest first. */
export const invitedBy = (world: World, uid: string): Invitation[] =>
  invitations(world)
    .filter(({ inviter }) => inviter === uid)
    .reverse()

/** The uids of who invited a member, who invited that one, and so on. */
export function invitersOf(world: World, uid: string): string[] {
  const inviter = invitations(world).find(({ member }) => member.uid === uid)?.inviter
  return inviter ? [inviter, ...invitersOf(world, inviter)] : []
}

/** Only a member's first invitation counts, and nobody joins their own team. */
export function acceptInvitation(world: World, member: Member, inviter: string): void {
  if (invitersOf(world, member.uid).length || [inviter, ...invitersOf(world, inviter)].includes(member.uid))
    return
  invitations(world).push({ member, inviter, time: world.now })
  ledger(world)
    .of(inviter)
    .credit('score', toCents(INVITATION_POINTS), { type: 'promotion', info: `邀请好友：${member.nickname}` })
}
