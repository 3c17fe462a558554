import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { getPostReply, getThreadReply, getThreadReplyByPost } from '@/community/api/comments'
import { type CommentRecord, readComment } from '@/community/api/records/comment'
import { readPostDetail } from '@/community/api/records/post'
import { readEntry } from './entry'
import { usePostComments } from './usePostComments'

vi.mock('@/community/api/comments')
vi.mock('@/community/ui/viewer', async (load) => ({
  ...(await load<object>()),
  ...{ isMember: () => true, viewerId: () => '1' },
}))

it.each([
  ["the link's comment", undefined, '8'],
  ['another one that the reader has opened meanwhile', '9', '9'],
])('shows the replies to %s', async (_, opened, shown) => {
  setActivePinia(createPinia())
  let answer = (_comment: CommentRecord) => {}
  vi.mocked(getThreadReplyByPost).mockReturnValue(new Promise((resolve) => (answer = resolve)))
  vi.mocked(getPostReply).mockResolvedValue({ rows: [], total: 0 })
  vi.mocked(getThreadReply).mockResolvedValue({
    ...{ rows: [], total: 0, authorAnswerCount: 0, show_author_list: false },
  })
  const entry = readEntry({ id: '7', comment_id: '8', isReply: '1' })
  const post = readPostDetail({ id: 7 })
  const { comments, alone } = usePostComments(() => post, { entry, isLoaded: () => true })

  if (opened) comments.floor.open(readComment({ id: opened }))
  answer(readComment({ id: 8 }))
  await vi.waitFor(() => expect(alone.featured?.id).toBe('8'))
  expect(comments.floor.comment?.id).toBe(shown)
})
