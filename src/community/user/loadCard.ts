import { t } from '@/kit/text'
import { getUserCardInfo } from '@/community/api/members'
import type { UserCard } from '@/community/api/records/member'
import { isViewer } from '@/community/ui/viewer'

/** Rejects a response without a member: an editor would take it for an empty card, and save that. */
export async function loadCard(uid: string): Promise<UserCard> {
  const card = await getUserCardInfo({ uid })
  if (!card.user.uid) throw new Error(t('kit.failed'))
  // Once the session has lapsed, the back-end takes the viewer for a guest.
  return { ...card, is_me: card.is_me || isViewer(card.user.uid) }
}
