import { isChinese } from '@/kit/text'
import type { CommentRecord, FloorReply } from '@/community/api/records/comment'
import type { ActivityEvent } from '@/community/api/records/event'
import { type PostDetail, readPostDetail } from '@/community/api/records/post'
import { PostType } from '@/community/ui/post/postKinds'

/** What is commented on. A row of a list will do; only a question needs its detail. */
export type CommentedPost = Pick<PostDetail, 'id' | 'type' | 'is_support_reply_nameless'> &
  Partial<PostDetail>

/** A comment, or a reply under one. */
export type CommentRow = FloorReply & Partial<CommentRecord>

export const isQuestion = ({ type }: CommentedPost): boolean => type === PostType.question
export const isActivity = ({ type, event }: CommentedPost): boolean =>
  type === PostType.activity && Boolean(event?.id)

/** A question takes answers even while its comments are closed. */
export const takesComments = (post: CommentedPost): boolean =>
  Boolean(post.is_close_comment) || isQuestion(post)

/** What the asker has added to a question. It shows with the question, not among the answers. */
export const isSupplement = ({ commentType }: CommentRow): boolean => commentType === 'author'

/** An activity in the shape of a post, so that the same bars and lists serve both. */
export function postOfActivity(event: ActivityEvent): PostDetail {
  const { id, title, cover, summary, content, user, is_support, is_collect } = event
  return {
    ...readPostDetail({}),
    ...{ id, title, cover, summary, content, user, is_support, is_collect, event },
    type: PostType.activity,
    author_uid: event.uid || user.uid,
    // Only the day, as there is little room beside the organiser's region and title.
    send_time: event.create_time.replace(/ \d\d:\d\d(:\d\d)?$/, ''),
    is_close_comment: true,
    support_count: event.support,
    collect_count: event.collect,
    reply_count: event.reply,
    view_count: event.view,
  }
}

/** 1250 → "1.3K", 10000 → "1.0W" for 万, which an English reader doesn't count in. */
export function formaNum(count = 0): string {
  const whole = Math.trunc(count)
  const [large, suffix] = isChinese.value ? [10_000, 'W'] : [1_000_000, 'M']
  if (whole >= large) return `${(whole / large).toFixed(1)}${suffix}`
  return whole >= 1000 ? `${(whole / 1000).toFixed(1)}K` : String(whole)
}

/** Each comment once. A guest gets only the first, except under a question. */
export function shownComments(
  rows: CommentRecord[],
  post: CommentedPost,
  isMember: boolean,
): CommentRecord[] {
  const seen = new Set<string>()
  const comments = rows.filter((row) => !isSupplement(row) && !seen.has(row.id) && seen.add(row.id))
  return isMember || isQuestion(post) ? comments : comments.slice(0, 1)
}

/** A question goes on with follow-ups until an answer is accepted. */
export function replyKind(post: CommentedPost): 'askMore' | 'answerMore' | 'reply' {
  if (!isQuestion(post) || post.accept_answer_id) return 'reply'
  if (post.is_me) return 'askMore'
  return post.answer_user?.can_answer ? 'answerMore' : 'reply'
}

/** An author who signs only one of the two, post or comment, stays hidden in the other. */
export const mayNameAuthor = ({ nameless_id }: CommentRow, post: CommentedPost): boolean =>
  Boolean(nameless_id) === Boolean(post.nameless_id)

export const isByPostAuthor = (comment: CommentRow, post: CommentedPost): boolean =>
  Boolean(comment.user?.uid) && comment.user?.uid === post.user?.uid && mayNameAuthor(comment, post)

/** Under an anonymous question, only the asker has a name to hide. */
export const startsAnonymous = (post: CommentedPost): boolean =>
  Boolean(post.nameless_id) && !(isQuestion(post) && post.is_me === false)

export type ListState = 'closed' | 'awaited' | 'unanswered' | 'private' | 'empty' | 'authorSilent'

interface ListFacts {
  /** Without supplements. */
  comments: CommentRow[]
  isAuthorOnly: boolean
  /** The back-end's count, which includes answers that the viewer may not see. */
  answerNum: number
  viewerUid: string
}

/** Why a loaded list has nothing, or nothing more, to read. */
export function listState(post: CommentedPost, facts: ListFacts): ListState | undefined {
  const { comments, isAuthorOnly, answerNum, viewerUid } = facts
  if (!post.is_close_comment && !comments.length) return 'closed'
  if (isQuestion(post)) {
    if (!answerNum) return post.is_me ? 'awaited' : 'unanswered'
    const hasAnswered = Boolean(viewerUid) && comments.some(({ author_uid }) => author_uid === viewerUid)
    const isPrivate = post.answer_user?.look.pay_type === 0 && !post.is_me && !hasAnswered
    if (!post.answer_user?.can_look) return isPrivate ? 'private' : undefined
  }
  if (comments.length) return undefined
  return isAuthorOnly ? 'authorSilent' : 'empty'
}

export type CommentAction =
  'accept' | 'askMore' | 'answerMore' | 'pin' | 'unpin' | 'reply' | 'report' | 'delete'

export interface ActionContext {
  viewerUid: string
  isAdmin: boolean
  /** The viewer has the right to delete what others wrote. */
  mayDelete: boolean
  isInFloor: boolean
}

export function commentActions(
  comment: CommentRow,
  post: CommentedPost,
  context: ActionContext,
): CommentAction[] {
  const { viewerUid, isAdmin, mayDelete, isInFloor } = context
  const isOwn = comment.nameless_id
    ? comment.is_postReply_author
    : Boolean(viewerUid) && comment.user?.uid === viewerUid
  const reply = replyKind(post)
  const offers: [CommentAction, boolean][] = [
    ['accept', reply === 'askMore' && !isInFloor],
    [comment.is_top ? 'unpin' : 'pin', isAdmin && !isInFloor && !isQuestion(post)],
    [reply, reply !== 'reply' || !isQuestion(post)],
    ['report', !isOwn],
    ['delete', isOwn || (isAdmin && mayDelete)],
  ]
  return offers.filter(([, isOffered]) => isOffered).map(([action]) => action)
}
