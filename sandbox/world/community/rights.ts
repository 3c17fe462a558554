import { refuse } from '../../frame'
import { type Board, isClosed } from './boards'
import type { Member } from './members'
import { Audience, type Post } from './post'
import { posts } from './posts'
import type { View } from './records'

export const moderates = (member?: Member, board?: Board): boolean =>
  member !== undefined && board !== undefined && board.moderators.has(member.uid)

/** Its author and the moderators of its board. */
export const mayManage = (member: Member | undefined, { author, board }: Post): boolean =>
  member === author || moderates(member, board)

export const mayVisit = (member: Member | undefined, board: Board): boolean =>
  !isClosed(board) || board.members.has(member?.uid ?? '') || moderates(member, board)

/** Whether something of the post is still withheld from the member. */
export const mustPay = (member: Member | undefined, post: Post): boolean =>
  post.price !== undefined && !mayManage(member, post) && !post.buyers.has(member?.uid ?? '')

/** Whether the member may read what others have answered to a question. */
export const mayLook = (member: Member | undefined, post: Post): boolean =>
  !post.look || mayManage(member, post) || post.buyers.has(member?.uid ?? '')

export function isInAudience(member: Member | undefined, post: Post): boolean {
  const { audience, invited, author, board } = post
  if (post.invitesDepartment) return member !== undefined
  if (!member) return audience === Audience.everybody && !invited.length
  if (invited.length) return invited.includes(member)
  if (audience === Audience.fans) return member.follows.has(author.uid)
  if (audience === Audience.board) return board?.members.has(member.uid) ?? false
  return audience === Audience.everybody
}

/** The `data` of the refusal, if the member may not read the post. */
function refusalFor(member: Member | undefined, post: Post) {
  const { board } = post
  if (mayManage(member, post)) return undefined
  if (post.isInReview) return { info: '内容正在审核中' }
  if (board && !mayVisit(member, board)) {
    if (board.price) return { info: '付费版块内容,购买后查看', fid: board.id }
    return member ? { info: '没有访问权限' } : '没有权限访问'
  }
  return isInAudience(member, post) ? undefined : { info: member ? '没有访问权限' : '请先登录' }
}

export function mustRead(member: Member | undefined, post: Post): void {
  const refusal = refusalFor(member, post)
  if (refusal) refuse(400, '没有访问权限', refusal)
}

/** What lists may show to the viewer, the newest first. A post in review shows to its author alone. */
export const visiblePosts = ({ world, viewer }: Pick<View, 'world' | 'viewer'>): Post[] =>
  posts(world).all.filter((post) => (post.isInReview ? post.author === viewer : !refusalFor(viewer, post)))

/** What a member has published under their own name. */
export const postsBy = (view: View, uid: unknown): Post[] =>
  visiblePosts(view).filter(({ author, isNameless }) => author.uid === String(uid) && !isNameless)

export const collectedPosts = (view: View): Post[] =>
  visiblePosts(view).filter(({ collects }) => collects.has(view.viewer))
