import { computed, ref, shallowRef, watch } from 'vue'
import { bus } from '@/kit/bus'
import { alert } from '@/kit/feedback'
import { useUntilVisible } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getForumDetail, getForumEvent, getForumPower } from '@/community/api/boards'
import { getForumPostList } from '@/community/api/posts'
import { useRows } from '@/community/core/pagedList'
import { replace } from '@/community/core/routes'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { reloadAfter } from '@/community/ui/page/reloadAfter'
import type { ClosedBoard } from '@/community/ui/post/openPost'
import { hasFeature } from '@/community/ui/viewer'
import { type BoardHead, queryOf, useBoard } from '../header/useBoard'
import { joinExitForumFn } from '../join/membership'

export const ORDERS = ['reply_time', 'create_time'] as const
export type Order = (typeof ORDERS)[number]

const TWO_COLUMNS = 2

export function useBoardPosts(fid: string) {
  const untilVisible = useUntilVisible()
  const tabIndex = ref(0)
  /** By tab index; a tab that has none is sorted by "create_time". */
  const orders = ref(new Map<number, Order>())
  const closedBoard = shallowRef<ClosedBoard>()

  const board = useBoard('background_pc_1184_300', async (options) => {
    const [detail, { visit, user }] = await Promise.all([
      getForumDetail(fid, options),
      getForumPower({ fid, action: 'visit,audit,send_thread' }),
      // The header would jump if they came later.
      activities[options.fresh ? 'refresh' : 'reload'](),
    ])
    return { ...detail, mustPay: user.is_user === false, mayVisit: visit.visit && user.is_user !== false }
  })
  const activities = useRecord((options) => getForumEvent({ forum_id: fid, page: 1, limit: 2 }, options), {
    quiet: true,
  })

  const tab = computed(() => board.data?.thread[tabIndex.value])
  const order = computed({
    get: () => orders.value.get(tabIndex.value) ?? 'create_time',
    set: (chosen) => orders.value.set(tabIndex.value, chosen),
  })
  const hasColumns = computed(
    () => tab.value?.information_flow_show === TWO_COLUMNS && hasFeature('falls_list'),
  )

  const posts = useRows(async (query, options) => {
    const { id: tid, type = 'all' } = tab.value ?? {}
    const rows = await getForumPostList({ ...query, fid, type, tid, order: order.value }, options)
    const pinned = query.page === 1 && type === 'all' && board.data?.detail_top
    return { rows: pinned ? [pinned, ...rows] : rows, has_more: rows.length >= query.row }
  })

  async function leadHome(head: BoardHead & { mustPay: boolean }): Promise<void> {
    await untilVisible()
    if (!head.mustPay) await alert(t('boardPosts.noRight'))
    const messages = { forumData: { data: head.forum } }
    await untilVisible()
    await replace('/packageA/forum-detail/index', { query: queryOf(head), messages })
  }

  async function refresh(): Promise<void> {
    if ((await board.refresh()) && board.data?.mayVisit) await posts.refresh()
  }

  const joinForum = useAction(async () => {
    if (!board.data || !judgeLoginRedirect()) return
    closedBoard.value = await joinExitForumFn(board.data.forum, board.data.forum.is_member)
  })

  // Every load checks the right anew: leaving the board may have ended it.
  watch(
    () => board.data,
    (data, before) => {
      if (data && !data.mayVisit) void leadHome(data)
      else if (data && !before) void posts.reload()
    },
  )
  watch([tabIndex, order], () => posts.restart())

  bus.on('membershipChanged', (changed) => void (changed === fid && board.reload()))
  reloadAfter(['refreshlist', 'boardChanged'], refresh)
  bus.on('postChanged', (id, fields) => {
    if (fields.fid && fields.fid !== fid) posts.rows = posts.rows.filter((post) => post.id !== id)
  })

  return { board, activities, tabIndex, tab, order, hasColumns, posts, closedBoard, refresh, joinForum }
}
