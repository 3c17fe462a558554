import { getCurrentPages, type PageView } from '@/kit/pages'
import { getUserCardInfo } from '@/community/api/members'
import { Refused } from '@/community/core/http'
import { open } from '@/community/core/routes'
import { showFailure } from '../failure'
import { withSpinner } from '../page/spinner'
import { viewerId } from '../viewer'
import { isAnonymous } from './userNameDisplay'

const CARD = 'packageA/ucard/ucard'

/** The card that was asked for last, while it isn't open yet, and from which page. */
let wanted: { uid: number | string; page?: PageView } | undefined

async function openIfAllowed(uid: number | string, page?: PageView): Promise<void> {
  if (wanted?.uid === uid && wanted.page === page) return
  const wish = { uid, page }
  wanted = wish
  try {
    await withSpinner(getUserCardInfo({ uid }))
    if (wanted === wish) await open(`/${CARD}`, { query: { id: uid } })
  } catch (reason) {
    // A refusal means that the card is private, which needs no message.
    if (wanted === wish && !(reason instanceof Refused)) showFailure(reason)
  } finally {
    if (wanted === wish) wanted = undefined
  }
}

/**
 * Opens a member's card if the viewer may see it. Does nothing for anonymous authors, or if that card is already open.
 */
export async function openUserCard(uid?: number | string, nameless_id?: number | string): Promise<void> {
  const page = getCurrentPages().at(-1)
  // The viewer's own card has no id in its address.
  const isOpen = page?.route === CARD && (page.options.id || viewerId()) === String(uid)
  if (uid && !isAnonymous(nameless_id) && !isOpen) await openIfAllowed(uid, page)
}
