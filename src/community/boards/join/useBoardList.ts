import { shallowRef } from 'vue'
import { bus } from '@/kit/bus'
import { alert } from '@/kit/feedback'
import type { LoadStatus } from '@/kit/lists'
import { usePage } from '@/kit/pages'
import { lastTap } from '@/kit/state'
import { getBlockPower, getForumPower } from '@/community/api/boardRights'
import { getJoinOffer } from '@/community/api/boards'
import type { ForumDirectoryEntry } from '@/community/api/records/forum'
import { recount } from '@/community/core/format'
import { needsLogin, Refused } from '@/community/core/http'
import { useRowChanges } from '@/community/core/pagedList'
import { open } from '@/community/core/routes'
import { showFailure } from '@/community/ui/failure'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { withSpinner } from '@/community/ui/page/spinner'
import type { ClosedBoard } from '@/community/ui/post/openPost'
import { closedBoardOf, joinExitForumFn } from './membership'

/** Directories send the first field, searches the second. */
export const hasJoined = (board: ForumDirectoryEntry): boolean => board.is_follow || board.is_member

/** Shows in a dialog why a board can't be entered or joined. */
async function showRefusal(reason: unknown): Promise<void> {
  if (reason instanceof Refused && !needsLogin(reason)) await alert(reason.message)
  else showFailure(reason)
}

/**
 * Opening, joining and leaving for a list of boards, whose entries follow every change of membership.
 * `closedBoard` is for `JoinBlock`.
 */
export function useBoardList(
  entries: () => ForumDirectoryEntry[],
  status: () => LoadStatus | undefined = () => undefined,
) {
  const page = usePage()
  const change = useRowChanges(status)
  const closedBoard = shallowRef<ClosedBoard>()

  const openForumDetail = lastTap(async ({ id: fid, pay_forum_open }: ForumDirectoryEntry) => {
    const [offer, power] = await withSpinner(
      Promise.all([getJoinOffer(fid), getForumPower({ fid, action: 'visit,audit' })]),
    )
    const mayEnter = offer?.is_user || power.visit.visit || (power.audit.audit && !pay_forum_open)
    const route = mayEnter ? '/packageA/forum-detail/normal' : '/packageA/forum-detail/index'
    return () => open(route, { query: { fid } })
  }, showRefusal)

  /** Boards that are being joined or left. Meanwhile the rider can go on with the next one. */
  const busy = new Set<string>()

  /** With `appliesOnBoard`, a board that takes applications is opened in place of the prompt. */
  async function toggleJoin(board: ForumDirectoryEntry, appliesOnBoard = false): Promise<void> {
    if (busy.has(board.id) || !judgeLoginRedirect()) return
    busy.add(board.id)
    try {
      const isMember = hasJoined(board)
      const power = await withSpinner(getBlockPower({ fid: board.id })).catch(showRefusal)
      if (!power || !page.isVisible) return

      // The prompt of another board may be open by then.
      if (power.audit) closedBoard.value = (await joinExitForumFn(board, isMember)) ?? closedBoard.value
      else if (appliesOnBoard) await open('/packageA/forum-detail/normal', { query: { fid: board.id } })
      else closedBoard.value = closedBoardOf(board, power.audit_message)
    } catch (reason) {
      showFailure(reason)
    } finally {
      busy.delete(board.id)
    }
  }

  bus.on('membershipChanged', (fid, isMember) =>
    change(() => {
      for (const board of entries()) {
        if (board.id !== fid) continue
        board.follow_count = recount(board.follow_count, hasJoined(board), isMember)
        board.is_follow = board.is_member = isMember
      }
    }),
  )

  return { closedBoard, openForumDetail, toggleJoin }
}
