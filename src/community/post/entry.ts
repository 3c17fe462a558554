import type { Query } from '@/kit/pages'

export type Entry = ReturnType<typeof readEntry>

/** What the page's query asks for. */
export function readEntry({
  id = '',
  scene = '',
  activityId = '',
  comment_id = '',
  isReply,
  time = '',
  h5guide,
}: Query) {
  const postId = String(parseInt(id) || parseInt(scene) || 0)
  return {
    id: postId,
    activityId,
    cacheName: activityId ? `post-activity-${activityId}` : `post-${postId}`,
    /** The comment to show first, and whether to open its replies. */
    commentId: comment_id,
    opensFloor: isReply === '1',
    videoStartSeconds: parseInt(time) || 0,
    isShared: h5guide === '1',
  }
}
