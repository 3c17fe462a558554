/*
 * Checks which ids go out with an answer written in the popup of a comment. The requests are
 * mocked, and the login check lets everything pass, so `postAdd` receives what the floor and its
 * input have put together.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { getPostReply } from '@/community/api/comments'
import { postAdd } from '@/community/api/forumPosts'
import { readComment } from '@/community/api/records/comment'
import { readPostDetail } from '@/community/api/records/post'
import { useFloor } from './useFloor'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/comments')
vi.mock('@/community/api/forumPosts')
vi.mock('@/community/ui/login/session', () => ({ judgeLoginRedirect: () => true }))

it('names the reply that is answered, beside the comment above it', async () => {
  setActivePinia(createPinia())
  vi.mocked(getPostReply).mockResolvedValue({ rows: [], total: 0 })
  vi.mocked(postAdd).mockResolvedValue('评论成功')
  const floor = useFloor(() => readPostDetail({ id: 13, is_close_comment: 1 }))
  const comment = readComment({ id: 5 })
  floor.open(comment)

  async function answer(answered: typeof comment) {
    // `reply` opens the input for its target, so it has to come before the draft is filled.
    floor.reply(answered)
    floor.input.draft.value = '我也去'
    await floor.input.send()
    return vi.mocked(postAdd).mock.lastCall?.[0]
  }
  // Comment 5 is the one the popup was opened with, so it stays the first id, and reply 6 is named
  // as the second.
  expect(await answer(readComment({ id: 6 }))).toMatchObject({ to_reply_id: '5', to_reply_second_id: '6' })
  // Answering comment 5 itself is no follow-up, so there is no second id.
  expect(await answer(comment)).toMatchObject({ to_reply_id: '5', to_reply_second_id: undefined })
})
