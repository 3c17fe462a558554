/*
 * Carries out the actions on a single post: editing, deleting, reporting, copying and sharing.
 * Editing loads the full record first and passes it on through the draft store, while reporting
 * puts its data into the query of the route. Copying and sharing build their addresses with the
 * same helper, and only the link on a shared card carries the member's share code.
 */
import { confirm, toast } from '@/kit/feedback'
import { pageUrl } from '@/kit/pageUrl'
import { t } from '@/kit/text'
import type { ShareScene } from '@/kit/webview/bridge'
import { deletePostApi, getThreadInfo } from '@/community/api/posts'
import type { PostListEntry } from '@/community/api/records/post'
import { postAppMessage } from '@/community/core/appBridge'
import { configDeployAddress } from '@/community/core/appConfig'
import { cutText } from '@/community/core/format'
import { wayBack } from '@/community/core/navigation/back'
import { open, type SubRoute } from '@/community/core/routes'
import { useAccount, useDraft } from '@/community/store'
import { judgeLoginRedirect } from '../login/session'
import { getPostShareContent } from '../share/postShare'
import { sendCard } from '../share/shareOrCopy'
import { spinUntil, withSpinner } from '../page/spinner'
import { POST_PAGE } from './openPost'
import { PostType } from './postKinds'

// What the sheets of a post offer. The first screen doesn't load it; `postToggles` holds what a row itself offers.

const MAX_EXCERPT_LENGTH = 50

/** Published videos, news and activities have no editor. */
export function editorOf({ type, qid, is_weibo }: PostListEntry): SubRoute | undefined {
  // The order decides: a question opens the quiz editor even if it has a `qid`, and a `qid` in
  // turn outweighs every other type.
  if (type === PostType.question) return '/user/publish/quiz'
  if (qid) return '/user/publish/questionnaire/questionnaire'
  if (type !== PostType.post) return undefined
  return is_weibo ? '/user/publish/weibo' : '/user/publish/publish'
}

export async function editPost(post: PostListEntry, { asModerator = false } = {}): Promise<void> {
  const editor = editorOf(post)
  if (!editor) return
  const detail = await withSpinner(getThreadInfo(post.id))
  if (!detail) return toast(t('manage.isGone'))
  // The store is filled before the route opens, so that the record is in place when the editor's
  // page loads.
  useDraft().setReEditMyPost(detail)
  await open(editor, { query: { edit: 1, id: detail.id, admin: asModerator ? 1 : undefined } })
}

/** Asks first. Resolves with whether the post was deleted. */
export async function deletePost({ id }: PostListEntry): Promise<boolean> {
  if (!(await confirm({ content: t('manage.askDelete'), danger: true }))) return false
  // If this await rejects, neither the toast nor `true` follows, and the caller gets the error.
  await spinUntil(deletePostApi({ id }))
  toast(t('manage.deleted'))
  return true
}

/** How the pages for a report and for a moderator's deletion are told which post is meant. */
export const complaintQuery = ({ id, user, nameless_id, summary }: PostListEntry) => ({
  type: 'forum',
  id,
  to_uid: user.uid,
  anonymous: nameless_id ? 1 : undefined,
  text: cutText(summary, MAX_EXCERPT_LENGTH),
})

export async function reportPost(post: PostListEntry): Promise<void> {
  if (judgeLoginRedirect())
    await open('/packageA/report/report', { query: { ...complaintQuery(post), ...wayBack() } })
}

export function linkTo({ id, type, event }: PostListEntry, code?: string): string {
  const subject = type === PostType.activity ? { activityId: event.id } : { id }
  // `configDeployAddress` already ends in a slash, so the route gives up its first character. The
  // subject goes first because `openPostRoute` strips `h5guide` and `code` only behind an "&".
  return configDeployAddress + pageUrl(POST_PAGE.slice(1), { ...subject, h5guide: 1, code })
}

export const copyPostLink = (post: PostListEntry): void => postAppMessage('copy', linkTo(post))

export function sharePost(post: PostListEntry, scene: ShareScene): void {
  // The spread comes last, so `summary` serves as the content only if the post has no `content` of
  // its own.
  const { title, desc } = getPostShareContent({ content: post.summary, ...post }, post.image)
  sendCard(scene, { title, summary: desc, link: linkTo(post, useAccount().shareCode) }, linkTo(post))
}
