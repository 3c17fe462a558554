import { getCurrentPages } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { getUserCardInfo } from '@/community/api/members'
import { Refused } from '@/community/core/http'
import { open } from '@/community/core/routes'
import { showFailure } from '../failure'
import { withSpinner } from '../page/spinner'
import { viewerId } from '../viewer'
import { isAnonymous } from './userNameDisplay'

const CARD = 'packageA/ucard/ucard'

const openIfAllowed = useAction(
  async (uid: number | string) => {
    await withSpinner(getUserCardInfo({ uid }))
    await open(`/${CARD}`, { query: { id: uid } })
  },
  {
    onFailure(reason) {
      // A refusal means that the card is private, which needs no message.
      if (!(reason instanceof Refused)) showFailure(reason)
    },
  },
)

/**
 * Opens a member's card if the viewer may see it. Does nothing for anonymous authors, or if that card is already open.
 */
export async function openUserCard(uid?: number | string, nameless_id?: number | string): Promise<void> {
  const { route, options } = getCurrentPages().at(-1) ?? {}
  // The viewer's own card has no id in its address.
  const isOpen = route === CARD && (options?.id || viewerId()) === String(uid)
  if (uid && !isAnonymous(nameless_id) && !isOpen) await openIfAllowed(uid)
}
