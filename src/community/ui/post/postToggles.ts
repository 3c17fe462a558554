import { toast } from '@/kit/feedback'
import { quickTap } from '@/kit/state'
import { t } from '@/kit/text'
import { collect, getEvent } from '@/community/api/event'
import { collectPost, getThreadInfo, likePost } from '@/community/api/posts'
import type { ActivityEvent } from '@/community/api/records/event'
import type { PostListEntry } from '@/community/api/records/post'
import { siteWord } from '@/community/core/siteWords'
import { judgeLoginRedirect } from '../login/session'
import { isMember } from '../viewer'
import { checkActivity, tapActivity, tapPost } from './postChanges'

// Likes and collections, in a list or on a post's page. They show their own failures.

/** The back-end says this of a like and of its removal alike. */
const DONE = '操作成功'
/** It says this only when it has removed an activity from the collection. */
const UNCOLLECTED = '取消收藏成功'

/** `unliked` is shown for a like that was taken back, in place of the back-end's text. */
export async function toggleLike(post: PostListEntry, unliked?: string): Promise<void> {
  if (!judgeLoginRedirect()) return
  const response = await quickTap({
    key: `like:${post.post_id}`,
    isOn: post.is_support,
    show: (isOn) => tapPost(post, { is_support: isOn }),
    send: (isOn) => likePost(post, isOn),
    read: async () => (await getThreadInfo(post.id))?.is_support,
    fits: ({ support_count }) => [undefined, post.support_count].includes(support_count),
  })
  if (!response) return
  if (!post.is_support && unliked) toast(unliked)
  else toast(response.info.replace(siteWord(DONE), t(post.is_support ? 'row.liked' : 'row.unliked')))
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
    send: (isOn) => collect(event.id, isOn).catch(checkActivity(event.id)),
    read: async () => (await getEvent(event.id)).is_collect,
    fits: (info, isOn) => (info === siteWord(UNCOLLECTED)) !== isOn,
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
