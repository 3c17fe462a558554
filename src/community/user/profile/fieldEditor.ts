import { toast } from '@/kit/feedback'
import { back, getCurrentPages } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { editUserCardInfo } from '@/community/api/profile'
import type { UserCard } from '@/community/api/records/member'
import { useSession } from '@/community/store'
import { showContentFailure, showFailure } from '@/community/ui/failure'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { useDelay } from '@/community/ui/page/delay'
import { loadCard } from '../loadCard'

const BACK_DELAY_MS = 500

export function useOwnCard(onLoaded: (card: UserCard) => void) {
  const session = useSession()
  const card = useRecord(async () => {
    const loaded = await loadCard(session.userInfo.uid)
    onLoaded(loaded)
    return loaded
  })
  onMemberLoad(card.reload)
  return card
}

/**
 * The signature and the photos are always saved together. `change` gets them as they are now, since they may have changed
 * on another device while the page was open.
 */
export async function saveCard(
  uid: string,
  change: (stored: { signature: string; photoIds: string[] }) => { signature?: string; photoIds?: string[] },
): Promise<string> {
  const { user, my_picture } = await loadCard(uid)
  const stored = { signature: user.signature, photoIds: my_picture.map(({ id }) => id) }
  const { signature, photoIds } = { ...stored, ...change(stored) }
  return editUserCardInfo({ signature, picture: photoIds.join(',') })
}

/** Saves a field, and goes back to the page below. `send` resolves with the text to show. */
export function useSave<Args extends unknown[]>(
  send: (...args: Args) => Promise<string>,
  { isText = true } = {},
) {
  const delay = useDelay()

  return useAction(
    async (...args: Args) => {
      toast(await send(...args))
      if (getCurrentPages().length > 1) delay(BACK_DELAY_MS, back)
    },
    { onFailure: isText ? showContentFailure : showFailure },
  )
}
