import { getRecommendedUserList } from '@/community/api/members'
import type { FollowUserRow } from '@/community/api/records/member'
import type { PageQuery } from '@/community/core/pagedList'
import { memberRef } from '@/community/store'
import { useFollowChanges } from './following'

const cache = memberRef<{ firstPage?: FollowUserRow[] }>(() => ({}))

// Following toggles, so a cached row must not fall behind while its page is closed.
useFollowChanges(() => cache.value.firstPage)

/** A page of recommended members. The first one is kept for the session. */
export async function loadRecommended(uid: string, query: PageQuery): Promise<FollowUserRow[]> {
  const load = () => getRecommendedUserList({ ...query, uid })
  const kept = cache.value
  return query.page === 1 ? (kept.firstPage ??= await load()) : load()
}
