import type { Ref } from 'vue'
import { onReconnect } from '@/kit/network'
import { showFailure } from '@/kit/state'
import { needsLogin } from '@/community/core/http'
import { type PageQuery, useRows } from '@/community/core/pagedList'
import { useLoginOnLapse } from '@/community/ui/login/lapse'
import { onMemberLoad } from '@/community/ui/login/memberPage'

/**
 * A list that loads with its page. The first page of the last visit shows meanwhile, and stays if the request fails.
 * `cache` is a `memberRef`, so that no other member sees it.
 */
export function useCachedRows<Entry extends { id: string }>(
  cache: Ref<{ rows: Entry[] }>,
  load: (query: PageQuery) => Promise<Entry[]>,
) {
  const onLapse = useLoginOnLapse()
  let isOld = false
  const list = useRows(async (query) => {
    // A response that outlives its session goes to that session's cache.
    const kept = cache.value
    try {
      const rows = await load(query).catch(onLapse)
      if (query.page === 1) kept.rows = rows
      isOld = false
      return rows
    } catch (reason) {
      if (list.page > 0 || !cache.value.rows.length) throw reason
      isOld = true
      if (!needsLogin(reason)) showFailure(reason)
      return cache.value.rows
    }
  })

  onMemberLoad(() => {
    list.rows = cache.value.rows
    return list.reload()
  })

  onReconnect(() => isOld && void list.reload())

  return list
}
