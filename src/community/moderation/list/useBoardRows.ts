import { reactive, ref, watch } from 'vue'
import { onPullDownRefresh, onShow, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { myForumAdminList } from '@/community/api/moderation'
import type { BoardPage } from '@/community/api/records/boardList'
import { useRows } from '@/community/core/pagedList'
import { onMemberLoad } from '@/community/ui/login/memberPage'

/** A moderation list with its board filter. It starts with the board in the query, or with all of the moderator's. */
export function useBoardRows<Row extends { id: string }>(load: (page: BoardPage) => Promise<Row[]>) {
  const fid = ref(usePage().query.fid ?? '')
  const boards = useRecord(myForumAdminList, { quiet: true })
  const list = useRows((page) => load({ ...page, fid: fid.value }))

  watch(fid, () => list.restart())
  onMemberLoad(() => Promise.all([boards.reload(), list.reload()]))
  // What a row is about may have been dealt with on its own page.
  onShow(() => list.page > 0 && list.update())
  onPullDownRefresh(() => Promise.all([boards.refresh(), list.refresh()]))

  return { list, filter: reactive({ fid, boards }) }
}
