import { confirm, toast } from '@/kit/feedback'
import { pageUrl } from '@/kit/pageUrl'
import { quickTap } from '@/kit/state'
import { t } from '@/kit/text'
import type { ShareScene } from '@/kit/webview/bridge'
import { collect, getEvent } from '@/community/api/events'
import { collectPost, deletePostApi, getThreadInfo, likePost } from '@/community/api/posts'
import type { ActivityEvent } from '@/community/api/records/event'
import type { PostListEntry } from '@/community/api/records/post'
import { postAppMessage } from '@/community/core/appBridge'
import { configDeployAddress } from '@/community/core/appConfig'
import { cutText } from '@/community/core/format'
import { open, type SubRoute } from '@/community/core/routes'
import { siteWord } from '@/community/core/siteWords'
import { useAccount, useDraft } from '@/community/store'
import { judgeLoginRedirect } from '../login/session'
import { getPostShareContent } from '../share/postShare'
import { sendCard } from '../share/shareOrCopy'
import { isMember } from '../viewer'
import { withSpinner } from '../page/spinner'
import { POST_PAGE } from './openPost'
import { tapActivity, tapPost } from './postChanges'
import { PostType } from './postKinds'

// What members do with a post, in a list or on its page. The toggles show their own failures; the others reject.

/** The back-end says this of a like and of its removal alike. */
const DONE = '操作成功'
/** It says this only when it has removed an activity from the collection. */
const UNCOLLECTED = '取消收藏成功'
const MAX_EXCERPT_LENGTH = 50

export async function toggleLike(post: PostListEntry): Promise<void> {
  if (!judgeLoginRedirect()) return
  const response = await quickTap({
    key: `like:${post.post_id}`,
    isOn: post.is_support,
    show: (isOn) => tapPost(post, { is_support: isOn }),
    send: (isOn) => likePost(post, isOn),
    read: async () => (await getThreadInfo(post.id))?.is_support,
    fits: ({ support_count }) => [undefined, post.support_count].includes(support_count),
  })
  if (response) toast(response.info.replace(siteWord(DONE), t(post.is_support ? 'row.liked' : 'row.unliked')))
}

export async function toggleCollect(post: PostListEntry): Promise<void> {
  if (!judgeLoginRedirect()) return
  const info = await quickTap({
    key: `collect:${post.id}`,
    isOn: post.is_collect,
    show: (isOn) => tapPost(post, { is_collect: isOn }),
    send: (isOn) => collectPost(post.id, isOn),
    read: async () => (await getThreadInfo(post.id))?.is_collect,
    fits: () => true,
  })
  if (info) toast(post.is_collect ? info : t('manage.uncollected'))
}

/** Activities whose `is_collect` needs no further check. */
const checked = new WeakSet<ActivityEvent>()

export async function collectEvent(event: ActivityEvent): Promise<void> {
  if (!judgeLoginRedirect()) return
  checked.add(event)
  const info = await quickTap({
    key: `collectEvent:${event.id}`,
    isOn: event.is_collect,
    show: (isOn) => tapActivity(event, { is_collect: isOn }),
    send: (isOn) => collect(event.id, isOn),
    read: async () => (await getEvent(event.id)).is_collect,
    fits: (info, isOn) => (info === UNCOLLECTED) !== isOn,
  })
  if (info) toast(info)
}

/** A list doesn't reliably say whether the viewer has collected an activity, so its own record is asked once. */
export async function checkEventCollection(event: ActivityEvent): Promise<void> {
  if (!isMember() || checked.has(event)) return
  const loaded = await getEvent(event.id).catch(() => undefined)
  if (!loaded || checked.has(event)) return
  checked.add(event)
  event.is_collect = loaded.is_collect
}

/** Published videos, news and activities have no editor. */
export function editorOf({ type, qid, is_weibo }: PostListEntry): SubRoute | undefined {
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
  useDraft().setReEditMyPost(detail)
  await open(editor, { query: { edit: 1, id: detail.id, admin: asModerator ? 1 : undefined } })
}

/** Asks first. Resolves with whether the post was deleted. */
export async function deletePost({ id }: PostListEntry): Promise<boolean> {
  if (!(await confirm({ content: t('manage.askDelete'), danger: true }))) return false
  await deletePostApi({ id })
  toast(t('manage.deleted'))
  return true
}

/** How the pages for a report and for a moderator's deletion are told which post is meant. */
export const complaintQuery = ({ id, user, summary }: PostListEntry) => ({
  type: 'forum',
  id,
  to_uid: user.uid,
  text: cutText(summary, MAX_EXCERPT_LENGTH),
})

export async function reportPost(post: PostListEntry): Promise<void> {
  if (judgeLoginRedirect()) await open('/packageA/report/report', { query: complaintQuery(post) })
}

export function linkTo({ id, type, event }: PostListEntry, code?: string): string {
  const subject = type === PostType.activity ? { activityId: event.id } : { id }
  return configDeployAddress + pageUrl(POST_PAGE.slice(1), { ...subject, h5guide: 1, code })
}

export const copyPostLink = (post: PostListEntry): void => postAppMessage('copy', linkTo(post))

export function sharePost(post: PostListEntry, scene: ShareScene): void {
  const { title, desc } = getPostShareContent({ content: post.summary, ...post }, post.image)
  sendCard(scene, { title, summary: desc, link: linkTo(post, useAccount().shareCode) }, linkTo(post))
}
