/*
 * Loads recommended members page by page and keeps page 1 in member state, where follow changes
 * are applied to the kept rows.
 */
import { getRecommendedUserList } from '@/community/api/members'
import type { FollowUserRow } from '@/community/api/records/member'
import type { PageQuery } from '@/community/core/pagedList'
import { memberRef } from '@/community/store'
import { useFollowChanges } from '@/community/ui/author/follows'

const cache = memberRef<{ firstPage?: FollowUserRow[] }>(() => ({}))

useFollowChanges(() => cache.value.firstPage)

/** A page of recommended members. The first one is kept for the session. */
export async function loadRecommended(uid: string, query: PageQuery): Promise<FollowUserRow[]> {
  const load = () => getRecommendedUserList({ ...query, uid })
  const kept = cache.value
  // An empty first page is kept as well, since ??= replaces only null or undefined. Later pages
  // are requested on every call.
  return query.page === 1 ? (kept.firstPage ??= await load()) : load()
}
