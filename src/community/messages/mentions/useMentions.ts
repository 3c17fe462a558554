/*
 * Lists the mentions, answers them and opens their posts. The rows come through `mentionCache`,
 * and `refresh` runs at a pull-down and after a reply was sent. While it runs, the shown rows wait
 * in `kept`; post changes act on `kept` and the list alike, so a post removed meanwhile isn't put
 * back when the two are joined.
 */
import { toast } from '@/kit/feedback'
import { onPullDownRefresh } from '@/kit/pages'
import { lastTap } from '@/kit/state'
import { t } from '@/kit/text'
import { type AtMessage, getAtMyMessage, type MentioningComment } from '@/community/api/messages'
import { getThreadInfo } from '@/community/api/posts'
import type { PostListEntry } from '@/community/api/records/post'
import { unique } from '@/community/core/pagedList'
import { useInit } from '@/community/store'
import { reloadAfter } from '@/community/ui/page/reloadAfter'
import { withSpinner } from '@/community/ui/page/spinner'
import { openPost } from '@/community/ui/post/openPost'
import { usePostChanges } from '@/community/ui/post/postChanges'
import { isViewer } from '@/community/ui/viewer'
import { mentionCache } from '../caches'
import { useCachedRows } from '../useCachedRows'
import { useMessageReply } from '../useMessageReply'

export function useMentions() {
  const list = useCachedRows(mentionCache, ({ page, row }) => getAtMyMessage(page, row))
  const { input, replyTo } = useMessageReply(refresh)

  /** The rows that a refresh puts back in their places. */
  let kept: AtMessage[] = []

  /** The rows keep their places, and new ones follow them. */
  async function refresh(): Promise<void> {
    kept = list.rows
    if (!(await list.refresh())) return
    // `kept` goes first so that its rows hold their places: with 1 and 2 shown, an answer of 3, 1,
    // 2 gives 1, 2, 3. It is read after the wait because the setter below may have shortened it.
    list.rows = unique([...kept, ...list.rows])
    kept = []
  }

  function getAtMyInfo({ post, thread, ...ids }: AtMessage): void {
    // Without the mentioning post there is no author or comment to answer.
    if (!post) return
    const { user, author_uid, post_content, tid } = post
    replyTo({
      ...ids,
      // An anonymous asker may come without a uid.
      post: { ...thread, id: tid || thread.id, is_me: isViewer(thread.user.uid) || undefined },
      author_uid: author_uid || user.uid,
      nickname: user.nickname,
      post_content,
    })
  }

  /** The post may have been deleted or closed since the mention. */
  const toPost = lastTap(async (tid: string, comment: boolean) => {
    const post = await withSpinner(getThreadInfo(tid))
    // The next step is returned and not run here, which leaves it to `lastTap`. A missing post
    // ends in a toast.
    return () => (post ? openPost(post, { comment }) : toast(t('inbox.postGone')))
  })

  usePostChanges(() => ({
    status: list.status,
    // Post changes work on posts, so each mention is represented by its thread.
    get rows() {
      return [...kept, ...list.rows].map(({ thread }) => thread)
    },
    set rows(threads: PostListEntry[]) {
      // Threads are compared by identity, so a copy handed back in place of the original would
      // drop its row.
      const isThere = ({ thread }: AtMessage) => threads.includes(thread)
      kept = kept.filter(isThere)
      list.rows = list.rows.filter(isThere)
    },
  }))
  reloadAfter(['blockChanged'], list.update)
  onPullDownRefresh(refresh)

  return { list, input, getAtMyInfo, toPost }
}

/** The picture that marks a board's administrator; the second rank's replaces the first's. */
export function adminBadge({ forum_admin_one, forum_admin_two }: MentioningComment['user']): string {
  const { config } = useInit()
  if (forum_admin_two) return config.forum_admin_two
  // Someone with neither rank gets an empty string instead of a picture.
  return forum_admin_one ? config.forum_admin_one : ''
}
