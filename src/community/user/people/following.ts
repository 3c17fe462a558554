import { confirm, toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { searchFollowUserList } from '@/community/api/members'
import type { FollowUserRow } from '@/community/api/records/member'
import { useRows } from '@/community/core/pagedList'
import { toggleFollow } from '@/community/ui/author/follows'
import { newShowPost } from '@/community/ui/author/userNameDisplay'

const MAX_MATCHES = 20

const confirmUnfollow = (): Promise<boolean> => confirm({ content: t('people.askUnfollow') })

/** Follows at once, and unfollows after a question. */
export async function handleFollow(person: FollowUserRow): Promise<void> {
  const { uid, is_follow } = person
  if (is_follow && !(await confirmUnfollow())) return
  // If the follow was refused while the question was open, there is nothing left to undo.
  if (person.is_follow !== is_follow) return
  const info = await toggleFollow(uid, is_follow)
  if (info) toast(info)
}

/** The first matches among those whom a member follows. */
export function useFollowSearch(uid: () => string, nickname: () => string) {
  return useRows(async () => ({
    rows: await searchFollowUserList({ uid: uid(), page: 1, row: MAX_MATCHES, nickname: nickname() }),
    has_more: false,
  }))
}

/** The certification or position beside the name of somebody whom a member follows. */
export function badgeOf({
  all_certification_entity_pc: [first],
  is_show_dep,
  user_position,
  rztx,
}: FollowUserRow): string {
  if (first) return first.rztx || first.name
  return (newShowPost() && is_show_dep && user_position) || rztx
}
