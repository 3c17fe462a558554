import { t } from '@/kit/text'
import { getUserCardInfo } from '@/community/api/members'
import type { UserCard } from '@/community/api/records/member'

/** Rejects a response without a member: an editor would take it for an empty card, and save that. */
export async function loadCard(uid: string): Promise<UserCard> {
  const card = await getUserCardInfo({ uid })
  if (!card.user.uid) throw new Error(t('kit.failed'))
  return card
}
