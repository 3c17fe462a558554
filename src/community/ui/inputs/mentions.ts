import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'

export interface Mentions {
  users: { uid: string; nickname: string }[]
  departments: { id: string; name: string }[]
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/user/publish/user-select': { sends: { chosen: [mentions: Mentions] } }
  }
}

/** Opens the member picker for a comment. Resolves with the new choice, or with the old one if it was left unconfirmed. */
export async function pickMentions(current: Mentions): Promise<Mentions> {
  const picker = await open('/user/publish/user-select', {
    query: {
      comment: 1,
      user: JSON.stringify(current.users),
      department: JSON.stringify(current.departments),
      ...wayBack(),
    },
  })
  return new Promise((resolve) => {
    picker.once('chosen', resolve)
    picker.once('closed', () => resolve(current))
  })
}
