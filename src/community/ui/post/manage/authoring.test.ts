/*
 * Checks that flipping a comment switch sends the value fixed when the entries were built, even if
 * the post changes while the viewer is choosing. A switch that was on must send 0, one that was
 * off 1.
 */
import { expect, it, vi } from 'vitest'
import { choose } from '@/kit/feedback'
import { commentSectionOpenClose, type CommentSwitch } from '@/community/api/posts'
import { readPost } from '@/community/api/records/post'
import { switchComments } from './authoring'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/posts')

it.each<[CommentSwitch, boolean, 0 | 1]>([
  ['is_close_comment', true, 0],
  ['is_close_comment', false, 1],
  ['is_support_reply_nameless', true, 0],
])(
  'sends what the entry said of %s, which was %s, though it has changed meanwhile',
  async (field, isOn, value) => {
    const post = readPost({ id: 7, [field]: isOn })
    // Flips the field while the choice is open, then picks entry 0, the only one, since each case
    // grants a single right.
    vi.mocked(choose).mockImplementation(async () => {
      post[field] = !isOn
      return 0
    })
    const rights = {
      showIsCloseComment: field === 'is_close_comment',
      showNameless: field === 'is_support_reply_nameless',
    }
    await switchComments(post, rights)
    expect(commentSectionOpenClose).toHaveBeenLastCalledWith({ tid: '7', field, value })
  },
)
