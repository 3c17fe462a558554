/*
 * Loads the groups of boards on offer and handles a tap on one of them. For a move, the target is
 * stored with the post's id and the page goes back. For new content, the board must take the kind
 * and be joined; it then becomes the board of that kind, and the class page follows if the board
 * has classes. Joining a board loads the groups again, with the member's group kept by name.
 */
import { computed, ref } from 'vue'
import { bus } from '@/kit/bus'
import { toast } from '@/kit/feedback'
import { text } from '@/kit/fields'
import { usePage } from '@/kit/pages'
import { lastTap, useAction, useRecord } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { getForumSelectList, getTransferFid, joinExitForum } from '@/community/api/boards'
import { getUserInfo } from '@/community/api/members'
import type { ForumClassEntry, ForumDirectoryEntry } from '@/community/api/records/forum'
import { Refused } from '@/community/core/http'
import { historyBack, useWayBack, wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { usePickedBoard } from '@/community/store'
import { spinUntil } from '@/community/ui/page/spinner'
import { LAST_BOARD_KEY } from '../handOver'
import { accepts, boardSlot, boardWords, kindOfType, wordFor } from '../kinds'
import { groupsToPublishIn, hasClasses, holds } from './model'
import { commitBoard } from './open'

export type PickableBoard = ForumDirectoryEntry['child_list_three'][number]

const MOVE_TYPE = '20'

/** Picks the board that new content goes to, or that a post is moved to. */
export function useBoardPicker() {
  const page = usePage()
  const { type, id: postId = '' } = page.query
  const kind = kindOfType(type)
  const isMove = type === MOVE_TYPE
  const currentFid = computed(() => (kind ? boardSlot(kind).value.fid : ''))
  const groupIndex = ref(0)
  /** Read once: a choice made here must not move the groups when they load again. */
  const lastFid = text(webStorage.get(LAST_BOARD_KEY))
  // The groups as last listed, which `groupIndex` refers to until the next load replaces both
  // together.
  let shown: ForumClassEntry[] = []

  /** Whatever has changed when the groups load again, the member stays in the same one. */
  function indexIn(own: ForumClassEntry[]): number {
    // Compared by name, since joining a board can add a group and shift the others: a group at 1
    // moves to 2 when a new one appears before it.
    const current = shown[groupIndex.value]
    if (current) return own.findIndex(({ name }) => name === current.name)
    const hasRecent = own.some((group) => holds(group, lastFid))
    return hasRecent ? 0 : own.findLastIndex((group) => holds(group, currentFid.value))
  }

  async function loadOwnBoards() {
    // A refusal passes through as it is; any other failure gets a general message.
    const listed = await getForumSelectList().catch((reason: unknown) => {
      throw reason instanceof Refused ? reason : new Error(t('editor.boards.failed'))
    })
    const own = groupsToPublishIn(listed, kind, { fid: lastFid, heading: t('editor.boards.recent') })
    // With an expired session, the boards are listed as for guests, who have joined none.
    if (!own.length) await getUserInfo()
    // `indexIn` gives -1 when the earlier group is gone or none holds the current board. The first
    // group is shown then.
    groupIndex.value = Math.max(0, indexIn(own))
    shown = own
    return own
  }

  const groups = useRecord(() => (isMove ? getTransferFid({ tid: postId }) : loadOwnBoards()))

  const chooseBoard = lastTap(async (board: PickableBoard) => {
    const picked = { fid: board.id, fname: board.name }
    // Without a kind, neither the board's type nor membership is checked here.
    if (!kind) {
      return () => {
        usePickedBoard().updateMoveForum({ ...picked, tid: postId })
        return historyBack()
      }
    }
    if (!accepts(board, kind))
      return () => toast(t('editor.boards.wrongKind', { ...boardWords(), kind: wordFor(kind) }))
    if (!board.is_follow) return () => toast(t('editor.boards.membersOnly', boardWords()))

    // Asked before anything is committed: a failure other than a refusal is thrown here, and the
    // kind keeps its earlier board.
    const needsClass = await spinUntil(hasClasses(board.id))
    return () => {
      commitBoard(kind, picked)
      // Sent even if the class page comes next. Once a class is chosen there, that page sends
      // 'back' again, followed by the class.
      bus.emit('back', { fid: board.id, isAnonymous: board.is_anonymous })
      if (!needsClass) return historyBack()
      return open('/user/publish/classify', {
        query: { ...picked, type, isAnonymous: Number(board.is_anonymous), ...wayBack() },
      })
    }
  })

  const join = useAction(
    async ({ id }: PickableBoard) => {
      // `finally` loads the groups again whether joining succeeded or failed.
      const { info, needsApplication } = await spinUntil(joinExitForum(id, true).finally(groups.reload))
      if (!needsApplication) return toast(info)
      // The member may be applying to another board by then.
      if (page.isVisible) await open('/packageA/forum-detail/normal', { query: { fid: id } })
    },
    { rowOf: ({ id }) => id },
  )

  useWayBack()

  return { groups, groupIndex, currentFid, isMove, chooseBoard, join }
}
