/*
 * Switches the like or the collection of a post. Activities take their own path because their
 * state lives in `post.event`, while other posts go to the shared toggles.
 */
import { toast } from '@/kit/feedback'
import { quickTap } from '@/kit/state'
import { t } from '@/kit/text'
import { getEvent } from '@/community/api/event'
import { likeActivity } from '@/community/api/posts'
import type { PostDetail } from '@/community/api/records/post'
import { isActivity } from '@/community/comments'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { collectEvent, toggleCollect, toggleLike } from '@/community/ui/post/postToggles'
import { checkActivity, tapActivity } from '@/community/ui/post/postChanges'

export async function changeLike(post: PostDetail): Promise<void> {
  if (!isActivity(post)) return toggleLike(post, t('row.likeRemoved'))
  if (!judgeLoginRedirect()) return
  const { event } = post
  const response = await quickTap({
    key: `likeEvent:${event.id}`,
    isOn: event.is_support,
    // The four callbacks split the work: `show` changes the event on screen, `send` makes the
    // request, `read` fetches the server's state and `fits` compares the answer's count.
    show: (isOn) => tapActivity(event, { is_support: isOn }),
    send: (isOn) => likeActivity(event.id, isOn).catch(checkActivity(event.id)),
    read: async () => (await getEvent(event.id)).is_support,
    // An answer without a count fits, and so does one that equals the count on screen; 12 beside a
    // shown 11 doesn't.
    fits: ({ support_count }) => [undefined, event.support].includes(support_count),
  })
  if (response) toast(event.is_support ? response.info : t('row.likeRemoved'))
}

export const changeCol = (post: PostDetail): Promise<void> =>
  isActivity(post) ? collectEvent(post.event) : toggleCollect(post)
