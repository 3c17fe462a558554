import { choose, toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { bit, type Id, type Switch } from '@/community/api/arguments'
import { type BoardRights, isForumAdmin } from '@/community/api/boards'
import {
  type CommentSwitch,
  commentSectionOpenClose,
  threadInfoCommentPower,
  topHomePage,
} from '@/community/api/posts'
import type { PostListEntry } from '@/community/api/records/post'
import { spinUntil } from '../../page/spinner'
import { isMember } from '../../viewer'
import type { PostRights } from './tiles'

/** The viewer's rights in a board. If they can't be had, an ordinary reader's remain. */
export const boardRights = (fid: Id): Promise<Partial<BoardRights>> => isForumAdmin({ fid }).catch(() => ({}))

/** Whatever can't be checked is left out. */
export async function loadRights({ id: tid, fid }: PostListEntry): Promise<PostRights> {
  if (!isMember()) return {}
  const maySwitch = (field: CommentSwitch) => threadInfoCommentPower({ tid, field }).catch(() => false)
  const [board, showIsCloseComment, showNameless] = await Promise.all([
    boardRights(fid),
    maySwitch('is_close_comment'),
    maySwitch('is_support_reply_nameless'),
  ])
  return { ...board, showIsCloseComment, showNameless }
}

/** Lets the viewer flip one of the comment switches, and returns which. */
export async function switchComments(
  post: PostListEntry,
  rights: PostRights,
): Promise<CommentSwitch | undefined> {
  // Another tab may change the post while the entries show; a tap does what its entry says.
  const switches: { field: CommentSwitch; value: Switch; text: string }[] = []
  if (rights.showIsCloseComment) {
    const text = t(post.is_close_comment ? 'manage.closeComments' : 'manage.openComments')
    switches.push({ field: 'is_close_comment', value: bit(!post.is_close_comment), text })
  }
  if (rights.showNameless) {
    const text = t(post.is_support_reply_nameless ? 'manage.closeNameless' : 'manage.openNameless')
    const value = bit(!post.is_support_reply_nameless)
    switches.push({ field: 'is_support_reply_nameless', value, text })
  }
  const chosen = switches[(await choose({ entries: switches.map(({ text }) => text) })) ?? -1]
  if (!chosen) return undefined

  const { field, value } = chosen
  toast(await spinUntil(commentSectionOpenClose({ tid: post.id, field, value })))
  return field
}

export async function togglePersonalTop(post: PostListEntry): Promise<void> {
  toast(await spinUntil(topHomePage({ tid: post.id, top: post.personal_top ? 0 : 1 })))
}
