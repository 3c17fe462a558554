import { bus } from '@/kit/bus'
import { confirm, toast } from '@/kit/feedback'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { forgetForumDetail, getForumDetail, joinExitForum } from '@/community/api/boards'
import type { ForumRecord } from '@/community/api/records/forum'
import { requestCache } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { ClosedBoard } from '@/community/ui/post/openPost'
import { boardWord } from '@/community/ui/viewer'

declare module '@/kit/bus' {
  interface BusEvents {
    membershipChanged: [fid: string, isMember: boolean]
  }
}

/** An opener that has the board's record hands it over. */
type WithBoard = { receives: { forumData: [{ data: ForumRecord }] } }

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/packageA/forum-detail/index': WithBoard
    '/packageA/forum-detail/normal': WithBoard
  }
}

type Board = Pick<ForumRecord, 'id' | 'name' | 'logo' | 'pay_forum_open'>

/** The back-end says this after joining and after leaving alike. */
const plainSuccess = () => siteWord('操作成功')

/** Boards whose latest request has had no response. It toggles, so repeating it blindly could undo it. */
const unconfirmed = new Set<string>()

/** Tells every open page, and the home page when it next shows, that the viewer has joined or left a board. */
export function announceMembership(fid: string, isMember: boolean): void {
  forgetForumDetail(fid)
  requestCache.removeAllListCache()
  webStorage.set('addToForum_exec', true)
  bus.emit('membershipChanged', fid, isMember)
}

export function closedBoardOf({ id, name, logo, pay_forum_open }: Board, audit_message: string): ClosedBoard {
  return { fid: id, name, logo, pay_forum_open, audit_message }
}

async function changeMembership(fid: string, isMember: boolean): ReturnType<typeof joinExitForum> {
  const isDone =
    unconfirmed.has(fid) && (await getForumDetail(fid, { fresh: true })).forum.is_member !== isMember
  unconfirmed.add(fid)
  const result = isDone
    ? { info: plainSuccess(), needsApplication: false, audit_message: '' }
    : await joinExitForum(fid)
  unconfirmed.delete(fid)
  return result
}

/** Joins a board, or asks and leaves it. If joining takes an application, returns what `JoinBlock` needs. */
export async function joinExitForumFn(board: Board, isMember: boolean): Promise<ClosedBoard | undefined> {
  if (isMember && !(await confirm({ content: t('join.askLeave', { board: boardWord() }) }))) return undefined

  const { info, needsApplication, audit_message } = await changeMembership(board.id, isMember)
  if (needsApplication) {
    webStorage.set('addToForum_exec', true)
    return closedBoardOf(board, audit_message)
  }
  announceMembership(board.id, !isMember)
  toast(isMember && info === plainSuccess() ? t('join.left') : info)
  return undefined
}
