import { watch } from 'vue'
import { getThreadReplyByPost } from '@/community/api/comments'
import type { PostDetail } from '@/community/api/records/post'
import { useComments } from '@/community/comments'
import { isMember, viewerId } from '@/community/ui/viewer'
import type { Entry } from './entry'
import { cacheComments, readCache } from './postCache'

interface Options {
  entry: Entry
  isLoaded: () => boolean
}

/** The page's two lists of comments: one under the post, one on a page of its own. They load after the post. */
export function usePostComments(post: () => PostDetail, { entry, isLoaded }: Options) {
  const { activityId, cacheName, commentId, opensFloor } = entry
  const comments = useComments(post)
  const underPost = comments.addList(activityId && !commentId ? 'detail' : 'all')
  const alone = comments.addList()

  async function showNamedComment(): Promise<void> {
    const named = await getThreadReplyByPost({ post_id: commentId }).catch(() => undefined)
    // A link could pair this post with a comment on another one.
    if (!activityId && named?.tid && named.tid !== entry.id) return
    alone.featured = named
    // The reader may have opened another comment's replies by now, or closed these.
    if (alone.featured && opensFloor && !comments.floor.comment) comments.floor.open(alone.featured)
  }

  async function load(): Promise<void> {
    await Promise.all([comments.reload(), commentId && isMember() && showNamedComment()])
  }

  underPost.paged.rows = alone.paged.rows = readCache(cacheName)?.commentList ?? []
  // A question's answers may be unlocked here, or anywhere else.
  const mayLook = () => post().answer_user.can_look
  watch([isLoaded, viewerId, mayLook], ([is]) => is && load(), { immediate: true })
  watch(
    () => alone.paged.rows,
    (rows) => alone.paged.page === 1 && alone.type === 'all' && cacheComments(cacheName, rows),
  )

  return { comments, underPost, alone }
}
