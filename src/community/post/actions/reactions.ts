import { toast } from '@/kit/feedback'
import { quickTap } from '@/kit/state'
import { t } from '@/kit/text'
import { collect, getEvent } from '@/community/api/events'
import { doSupport, getThreadInfo } from '@/community/api/posts'
import type { PostDetail } from '@/community/api/records/post'
import { isActivity } from '@/community/comments'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { toggleCollect } from '@/community/ui/post/postActions'
import { changePost } from '@/community/ui/post/postChanges'

export async function changeLike(post: PostDetail): Promise<void> {
  if (!judgeLoginRedirect()) return
  const isEvent = isActivity(post)
  const change = isEvent ? Object.assign : changePost
  const response = await quickTap({
    key: isEvent ? `likeEvent:${post.event.id}` : `like:${post.post_id}`,
    isOn: post.is_support,
    show: (isOn) => change(post, { is_support: isOn, support_count: post.support_count + (isOn ? 1 : -1) }),
    send: () => (isEvent ? doSupport('event', post.event.id) : doSupport('thread', post.post_id)),
    read: async () => (await (isEvent ? getEvent(post.event.id) : getThreadInfo(post.id)))?.is_support,
  })
  if (response) toast(post.is_support ? response.info : t('post.unliked'))
}

export async function changeCol(post: PostDetail): Promise<void> {
  if (!isActivity(post)) return toggleCollect(post)
  if (!judgeLoginRedirect()) return
  const info = await quickTap({
    key: `collectEvent:${post.event.id}`,
    isOn: post.is_collect,
    show: (isOn) =>
      Object.assign(post, { is_collect: isOn, collect_count: post.collect_count + (isOn ? 1 : -1) }),
    send: () => collect(post.event.id),
    read: async () => (await getEvent(post.event.id)).is_collect,
  })
  if (info) toast(info)
}
