import { computed, ref, shallowRef, watch } from 'vue'
import { bus } from '@/kit/bus'
import { alert } from '@/kit/feedback'
import { useUntilVisible } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getForumPower } from '@/community/api/boardRights'
import { getForumDetail, getForumEvent, HEADER_ACTIVITIES } from '@/community/api/boards'
import { getForumPostList } from '@/community/api/posts'
import { replaceOrReturn } from '@/community/core/navigation/back'
import { useRows } from '@/community/core/pagedList'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { usePageIndex } from '@/community/ui/page/pageChoice'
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
  const tabIndex = usePageIndex('tab')
  /** By tab index; a tab that has none is sorted by "create_time". */
  const orders = ref(new Map<number, Order>())
  const closedBoard = shallowRef<ClosedBoard>()

  const rights = useRecord(
    async () => {
      const { visit, user } = await getForumPower({ fid, action: 'visit,audit,send_thread' })
      const mustPay = !user.is_user
      return { mustPay, mayVisit: visit.visit && !mustPay }
    },
    { quiet: true },
  )
  const activities = useRecord(
    (options) => getForumEvent({ forum_id: fid, page: 1, limit: HEADER_ACTIVITIES }, options),
    { quiet: true },
  )
  const { board, isReady } = useBoard(
    'background_pc_1184_300',
    (options) => {
      // Every load checks the rights anew: leaving the board may have ended them.
      void rights.reload()
      void activities[options.fresh ? 'refresh' : 'reload']()
      return getForumDetail(fid, options)
    },
    [rights, activities],
  )
  /** While the rights are unknown, the back-end is the one to refuse. */
  const isShown = computed(() => isReady.value && rights.data?.mayVisit !== false)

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

  async function leadHome(head: BoardHead): Promise<void> {
    await untilVisible()
    if (!rights.data?.mustPay) await alert(t('boardPosts.noRight'))
    const messages = { forumData: { data: head.forum } }
    await untilVisible()
    await replaceOrReturn('/packageA/forum-detail/index', { query: queryOf(head), messages })
  }

  async function refresh(): Promise<void> {
    if (await board.refresh()) await posts.refresh()
  }

  const joinForum = useAction(async () => {
    if (!board.data || !judgeLoginRedirect()) return
    closedBoard.value = await joinExitForumFn(board.data.forum, board.data.forum.is_member)
  })

  // Not the record itself: a reload brings another one, and the notice would show again.
  watch(
    () => rights.data?.mayVisit === false && board.data !== undefined,
    (isRefused) => isRefused && board.data && void leadHome(board.data),
  )
  watch(
    () => board.data,
    (data, before) => data && !before && void posts.reload(),
  )
  watch([tabIndex, order], () => posts.restart())

  bus.on('membershipChanged', (changed) => void (changed === fid && board.reload()))
  reloadAfter(['refreshlist', 'boardChanged'], async () => (await board.refresh()) && posts.update())
  // The board holds the pinned post and the number of posts.
  reloadAfter(['postRemoved'], board.refresh)
  bus.on('postChanged', (id, fields) => {
    if (fields.fid && fields.fid !== fid) posts.rows = posts.rows.filter((post) => post.id !== id)
  })

  return {
    board,
    isShown,
    activities,
    tabIndex,
    tab,
    order,
    hasColumns,
    posts,
    closedBoard,
    refresh,
    joinForum,
  }
}
