/*
 * Gathers all that a board's home page shows and does. The board, the join offer, the moderators,
 * the agreement and the highlights load as separate records, and the bottom bar is computed from
 * the first three. A tap on the bar comes back through act, which opens a page, pays or joins.
 * Changes announced from elsewhere reload everything but the agreement.
 */
import { computed, shallowRef } from 'vue'
import { toast } from '@/kit/feedback'
import { useChannel, usePage, useUntilVisible } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getOneAgreement } from '@/community/api/agreements'
import { getForumDetail, getJoinOffer } from '@/community/api/boards'
import { forumAdminList } from '@/community/api/moderation'
import { getThreadList } from '@/community/api/posts'
import type { ForumRecord } from '@/community/api/records/forum'
import { openOrReturn } from '@/community/core/navigation/back'
import { statusOf } from '@/community/core/pagedList'
import { open } from '@/community/core/routes'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { reloadAfter } from '@/community/ui/page/reloadAfter'
import type { ClosedBoard } from '@/community/ui/post/openPost'
import { usePostChanges } from '@/community/ui/post/postChanges'
import { hasFeature, isViewer } from '@/community/ui/viewer'
import { queryOf, useBoard } from '../header/useBoard'
import { closedBoardOf, joinExitForumFn } from '../join/membership'
import { AGREEMENT_ID, type BarAction, joinBar } from './model'
import { joinforumuser } from './payToJoin'

const ESSENCE_COUNT = 5

export function useBoardHome(fid: string) {
  const page = usePage()
  const untilVisible = useUntilVisible()
  const closedBoard = shallowRef<ClosedBoard>()

  /** A record from the opener isn't requested again until the board has changed. */
  let handedOver: ForumRecord | undefined
  // Without such a message handedOver stays undefined, and the board is requested from the
  // back-end.
  useChannel<'/packageA/forum-detail/index'>().once('forumData', ({ data }) => (handedOver = data))

  // Null means that the board has no offer, undefined that no answer has come yet. The bar depends
  // on this difference.
  const offer = useRecord(async () => {
    const terms = await getJoinOffer(fid)
    if (terms && !terms.is_user && page.isVisible) toast(t('boardHome.joinToRead'))
    return terms
  })
  const adminList = useRecord(async () => {
    const { adminOne, adminTwo } = await forumAdminList({ fid })
    return [...adminOne, ...adminTwo]
  })
  // The moderators count as part of the first screen, as they decide whether the bar offers
  // "manage". useBoard waits for them, but no longer than its time limit.
  const { board, isReady } = useBoard(
    'background',
    async (options) => (handedOver ? { forum: handedOver } : getForumDetail(fid, options)),
    [adminList],
  )
  const agreement = useRecord(() => getOneAgreement({ id: AGREEMENT_ID }))
  const essence = useRecord(
    async () => {
      const posts = await getThreadList({ fid, need: 'get_essence', page: 1, row: ESSENCE_COUNT })
      // Keeps to five posts even if more come back than were asked for.
      return posts.slice(0, ESSENCE_COUNT)
    },
    { quiet: true },
  )

  // Either source is enough: a record handed over by the opener may be older than the membership,
  // which the offer then shows.
  const isMember = computed(() => Boolean(board.data?.forum.is_member || offer.data?.is_user))
  const isModerator = computed(() => adminList.data?.some(({ uid }) => isViewer(uid)) ?? false)
  const bar = computed(() => {
    const forum = board.data?.forum
    // The terms of a paid board stay unknown until its offer has come.
    if (!forum || (forum.pay_forum_open && offer.data === undefined)) return undefined
    // For a free board an offer that is still loading counts as none, so its bar needn't wait.
    return joinBar(forum, offer.data ?? null, {
      isModerator: isModerator.value,
      canPay: hasFeature('pay_community'),
    })
  })

  const reload = () => Promise.all([board.reload(), offer.reload(), adminList.reload(), essence.reload()])

  // Only joining and entering go through judgeLoginRedirect here, and they stop if it returns
  // false.
  const act = useAction(async (action: BarAction) => {
    if (!board.data) return
    const { forum } = board.data
    if (action === 'manage') await open('/user/admin/index', { query: { fid } })
    else if (action === 'pay' || action === 'renew') {
      if (offer.data) await joinforumuser(forum, offer.data, reload, untilVisible)
    } else if (judgeLoginRedirect()) {
      if (action === 'enter')
        await openOrReturn('/packageA/forum-detail/normal', { query: queryOf(board.data) })
      else closedBoard.value = await joinExitForumFn(forum, isMember.value)
    }
  })

  function applyToJoin(forum: ForumRecord): void {
    if (!judgeLoginRedirect()) return
    closedBoard.value = closedBoardOf(forum, '')
    // Once a moderator has let the member in, the opener's record is out of date.
    handedOver = undefined
  }

  // Lets changes to posts reach the highlights, which are a plain record and not a paged list. The
  // accessors read and write essence.data itself, so new rows show at once. Before the first
  // answer the rows are an empty array.
  usePostChanges(() => ({
    status: statusOf(essence),
    get rows() {
      return essence.data ?? []
    },
    set rows(rows) {
      essence.data = rows
    },
  }))
  reloadAfter(['boardChanged', 'refreshlist'], () => {
    // This must come before the reload, or the board's loader would return the opener's old record
    // again.
    handedOver = undefined
    return reload()
  })

  return {
    board,
    offer,
    adminList,
    agreement,
    essence,
    isReady,
    isMember,
    isModerator,
    bar,
    closedBoard,
    reload,
    act,
    applyToJoin,
  }
}
