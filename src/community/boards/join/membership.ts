import { confirm, toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { joinExitForum, PLAIN_SUCCESS } from '@/community/api/boards'
import type { ForumRecord } from '@/community/api/records/forum'
import { siteWord } from '@/community/core/siteWords'
import { spinUntil } from '@/community/ui/page/spinner'
import type { ClosedBoard } from '@/community/ui/post/openPost'
import { boardWord } from '@/community/ui/viewer'

/** An opener that has the board's record hands it over. */
type WithBoard = { receives: { forumData: [{ data: ForumRecord }] } }

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/packageA/forum-detail/index': WithBoard
    '/packageA/forum-detail/normal': WithBoard
  }
}

type Board = Pick<ForumRecord, 'id' | 'name' | 'logo' | 'pay_forum_open'>

export function closedBoardOf({ id, name, logo, pay_forum_open }: Board, audit_message: string): ClosedBoard {
  return { fid: id, name, logo, pay_forum_open, audit_message }
}

/** Joins a board, or asks and leaves it. If joining takes an application, returns what `JoinBlock` needs. */
export async function joinExitForumFn(board: Board, isMember: boolean): Promise<ClosedBoard | undefined> {
  if (isMember && !(await confirm({ content: t('join.askLeave', { board: boardWord() }) }))) return undefined

  const { info, needsApplication, audit_message } = await spinUntil(joinExitForum(board.id, !isMember))
  if (needsApplication) return closedBoardOf(board, audit_message)
  toast(isMember && info === siteWord(PLAIN_SUCCESS) ? t('join.left') : info)
  return undefined
}
