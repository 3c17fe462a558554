/*
 * Opens the pages that pick people and turns their answer into a promise. The current choice
 * travels in the query as JSON text, and the page's channel brings back the new one.
 */
import type { OpenerChannel } from '@/kit/pages'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import type { People } from './model'

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/user/publish/area-select': { sends: { chosen: [people: People] } }
  }
}

export const Purpose = { audience: '1', mention: '2' }

/** Resolves with undefined if the picker is left unconfirmed. */
function choiceOf(picker: OpenerChannel<'/user/publish/area-select'>): Promise<People | undefined> {
  // A promise settles once, so a 'closed' that follows 'chosen' changes nothing.
  return new Promise((resolve) => {
    picker.once('chosen', resolve)
    picker.once('closed', () => resolve(undefined))
  })
}

export async function pickMembers({ users }: People): Promise<People | undefined> {
  // Only the members are handed over; departments in the given choice don't reach this picker.
  const query = { type: Purpose.mention, user: JSON.stringify(users), ...wayBack() }
  return choiceOf(await open('/user/publish/user-select', { query }))
}

/** `atFriendAll` false confines the member to the first department. */
export async function pickInOrganisation(
  type: string,
  { users, departments }: People,
  atFriendAll = true,
): Promise<People | undefined> {
  const query = {
    type,
    atFriendAll: String(atFriendAll),
    user: JSON.stringify(users),
    department: JSON.stringify(departments),
    ...wayBack(),
  }
  // Callers must tell undefined, which means keep what they had, from a choice that is empty.
  return choiceOf(await open('/user/publish/area-select', { query }))
}
