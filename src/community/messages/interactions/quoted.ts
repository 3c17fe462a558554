/*
 * Tells whether an interaction message has both a user and a post, and opens its post unless the
 * `tid` is missing.
 */
import type { InteractionMessage } from '@/community/api/messages'
import { open } from '@/community/core/routes'
import { POST_PAGE } from '@/community/ui/post/openPost'

export const isAboutPost = ({ user, post }: InteractionMessage): boolean => Boolean(user && post)

export async function openPostDetail({ post }: InteractionMessage): Promise<void> {
  if (post?.tid) await open(POST_PAGE, { query: { id: post.tid } })
}
