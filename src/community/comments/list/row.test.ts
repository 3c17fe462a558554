/*
 * Checks two rules of a comment row, with the requests mocked: how often a like is sent, given
 * what a second look at the comment reports, and which prefix a reply gets under a question.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { getThreadReplyByPost } from '@/community/api/comments'
import { likeComment } from '@/community/api/posts'
import { readComment } from '@/community/api/records/comment'
import { readPostDetail } from '@/community/api/records/post'
import { replyPrefix, toggleLike } from './row'
import '../texts'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/comments')
vi.mock('@/community/api/posts')
vi.mock('@/community/ui/login/session', () => ({ judgeLoginRedirect: () => true }))

it.each([
  ['a comment', { id: 7, is_support: 1 }, 1],
  ['a comment whose like the tap has taken back', { id: 7, is_support: 0 }, 2],
  ['a reply, of which only the comment above it is known', { id: 3, is_support: 0 }, 1],
])('likes %s that others have liked meanwhile', async (_, current, requests) => {
  setActivePinia(createPinia())
  // A count of 9 doesn't follow from the 4 that the comment starts with, so `read` has to tell
  // whether the like stands. The reset drops the calls of the case before.
  vi.mocked(likeComment).mockReset().mockResolvedValue({ info: '', support_count: 9 })
  vi.mocked(getThreadReplyByPost).mockResolvedValue(readComment(current))
  const comment = readComment({ id: 7, support_count: 4 })

  await toggleLike(comment)
  expect(comment.is_support).toBe(true)
  expect(likeComment).toHaveBeenCalledTimes(requests)
})

// Rows without a uid show that 5 and 9 needn't match: anonymity on both sides is enough.
it.each([
  ['追问:', { user: { uid: 1 } }, { user: { uid: 1 } }],
  ['追答:', { user: { uid: 2 } }, { user: { uid: 1 } }],
  ['追问:', { nameless_id: 5 }, { nameless_id: 9 }],
  ['追答:', { user: { uid: 2 } }, { nameless_id: 9 }],
])('says %s of what follows an answer (%#)', (prefix, reply, question) => {
  expect(replyPrefix(readComment(reply), readPostDetail({ type: 12, ...question }))).toBe(prefix)
})
