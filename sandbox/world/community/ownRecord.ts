import type { World } from '../world'
import { ledger, toUnits } from './ledger'
import { type Member, userRecord } from './members'
import { signInsOf } from './signIns'
import { payTasks } from './tasks'

/** A member as only they see themselves: with their points, and whether they have signed in today. */
export function ownRecord(world: World, member: Member, origin: string) {
  payTasks(world, member)
  const account = ledger(world).of(member.uid)
  return {
    ...userRecord(member, origin),
    score: toUnits(account.balance('score')),
    fuel: toUnits(account.balance('fuel')),
    qiandao: signInsOf(world, member).today ? 1 : 0,
  }
}
