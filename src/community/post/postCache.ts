import type { CommentRecord } from '@/community/api/records/comment'
import type { PostDetail } from '@/community/api/records/post'
import { memberRef } from '@/community/store'
import { onPostUpdate } from '@/community/ui/post/postChanges'

interface PageCache {
  postDetail: PostDetail
  /** The first page. */
  commentList?: CommentRecord[]
}

const MAX_POSTS = 30

/** The posts that were opened last, by "post-<id>" or "post-activity-<id>". */
const caches = memberRef(() => new Map<string, PageCache>())

// After its page has closed, a post changes in the lists.
onPostUpdate((update) => caches.value.forEach(({ postDetail }) => update(postDetail)))

export const readCache = (name: string): PageCache | undefined => caches.value.get(name)

export const dropCache = (name: string): void => void caches.value.delete(name)

export function cachePost(name: string, postDetail: PostDetail): void {
  const others = [...caches.value].filter(([other]) => other !== name).slice(1 - MAX_POSTS)
  caches.value = new Map(others).set(name, { ...readCache(name), postDetail })
}

export function cacheComments(name: string, commentList: CommentRecord[]): void {
  const cache = readCache(name)
  if (cache) cache.commentList = commentList
}
