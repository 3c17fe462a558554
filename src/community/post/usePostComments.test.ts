/*
 * Runs usePostComments against mocked comment requests, with member 1 as the viewer, and looks at
 * the lists and the opened replies it returns. Several cases turn on timing: a request is held
 * back by keeping its promise's resolve or reject function, something else happens meanwhile, and
 * only then is the answer let through. Where the outcome takes a while to show, the tests wait for
 * a visible sign of it before they check the rest.
 */
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { bus } from '@/kit/bus'
import { choose } from '@/kit/feedback'
import { t } from '@/kit/text'
import { isForumAdmin } from '@/community/api/boards'
import { getPostReply, getThreadReply, getThreadReplyByPost } from '@/community/api/comments'
import { type CommentRecord, readComment } from '@/community/api/records/comment'
import { readPostDetail } from '@/community/api/records/post'
import { readEntry } from './entry'
import { usePostComments } from './usePostComments'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/boards')
vi.mock('@/community/api/comments')
vi.mock('@/community/api/posts')
vi.mock('@/community/ui/viewer', async (load) => ({
  ...(await load<object>()),
  ...{ isMember: () => true, viewerId: () => '1' },
}))

// In the second row comment 9 is opened before the answer for comment 8 arrives, and that late
// answer must not take its place.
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
  // The featured comment proves that the answer has been handled; without this wait the row with 9
  // could pass before the answer had any effect.
  await vi.waitFor(() => expect(alone.featured?.id).toBe('8'))
  expect(comments.floor.comment?.id).toBe(shown)
})

it('shows what the asker has added on every tab, and while the answers load in another order', async () => {
  setActivePinia(createPinia())
  const supplements = (...ids: number[]) => ({
    rows: ids.map((id) => readComment({ id, commentType: 'author' })),
    ...{ total: ids.length, authorAnswerCount: ids.length, show_author_list: true },
  })
  vi.mocked(getThreadReply).mockResolvedValue(supplements(1))
  const post = readPostDetail({ id: 7, type: 12 })
  const { comments, underPost } = usePostComments(() => post, {
    entry: readEntry({ id: '7' }),
    isLoaded: () => true,
  })
  await vi.waitFor(() => expect(underPost.supplements).toHaveLength(1))

  // This answer never comes, which keeps the list loading while the supplements are checked. Later
  // requests get the resolved value again.
  vi.mocked(getThreadReply).mockReturnValueOnce(new Promise(() => {}))
  underPost.updateCommentSortType(3)
  await nextTick()
  expect(underPost.supplements).toHaveLength(1)

  underPost.updateCommentType('recommend')
  vi.mocked(getThreadReply).mockResolvedValue(supplements(1, 2))
  await comments.reload()
  expect(underPost.supplements).toHaveLength(2)
})

it('doesn’t list what the author of an anonymous post has signed as the author’s', async () => {
  setActivePinia(createPinia())
  vi.mocked(getThreadReply).mockResolvedValue({
    rows: [readComment({ id: 1 }), readComment({ id: 2, nameless_id: 5 })],
    ...{ total: 2, authorAnswerCount: 0, show_author_list: false },
  })
  const post = readPostDetail({ id: 7, nameless_id: 9 })
  const { alone } = usePostComments(() => post, { entry: readEntry({ id: '7' }), isLoaded: () => true })
  await vi.waitFor(() => expect(alone.comments).toHaveLength(2))
  // Comment 1 has no nameless_id and must drop out here, while comment 2 stays although its 5
  // differs from the post's 9.
  alone.updateCommentType('lord')
  await vi.waitFor(() => expect(alone.comments.map(({ id }) => id)).toEqual(['2']))
})

it('still has the comment that was pinned, however far down it stands', async () => {
  setActivePinia(createPinia())
  // Each page holds one comment whose id is the page number, so the ids show which pages were
  // read.
  vi.mocked(getThreadReply).mockImplementation(async ({ page }) => ({
    rows: [readComment({ id: page })],
    ...{ total: 3, authorAnswerCount: 0, show_author_list: false },
  }))
  const entry = readEntry({ id: '7' })
  const post = readPostDetail({ id: 7 })
  const { comments, alone } = usePostComments(() => post, { entry, isLoaded: () => true })
  await vi.waitFor(() => expect(alone.paged.page).toBe(1))
  await alone.paged.loadMore()

  // Both pages loaded so far have to come back; with the first alone, comment 2 would be gone.
  await comments.reload()
  expect(alone.comments.map(({ id }) => id)).toEqual(['1', '2'])
})

it('keeps the place among the replies when one of them is deleted', async () => {
  setActivePinia(createPinia())
  // Page 1 holds the ids 10 to 19 and page 2 holds 20 to 29, out of 30 replies.
  vi.mocked(getPostReply).mockImplementation(async ({ page }) => ({
    rows: Array.from({ length: 10 }, (_, index) => readComment({ id: page * 10 + index })),
    total: 30,
  }))
  const post = readPostDetail({ id: 7 })
  const { floor } = usePostComments(() => post, {
    entry: readEntry({ id: '7' }),
    isLoaded: () => false,
  }).comments
  floor.open(readComment({ id: 8 }))
  await vi.waitFor(() => expect(floor.replies.page).toBe(1))
  await floor.replies.loadMore()

  // Id 25 stands on the second page. Afterwards the page must still be 2, with more to load, since
  // the third hasn't been read.
  floor.remove('25')
  await vi.waitFor(() => expect(floor.replies.status).toBe('more'))
  expect(floor.replies.page).toBe(2)
})

it('drops a comment for good that is deleted while the list loads again', async () => {
  setActivePinia(createPinia())
  // Makes new rows per call, so that removing a comment from the loaded ones can't alter the late
  // answer.
  const page = () => ({
    rows: [readComment({ id: 1 }), readComment({ id: 2 })],
    ...{ total: 2, authorAnswerCount: 0, show_author_list: false },
  })
  vi.mocked(getThreadReply).mockResolvedValueOnce(page())
  const post = readPostDetail({ id: 7 })
  const { comments, alone } = usePostComments(() => post, {
    entry: readEntry({ id: '7' }),
    isLoaded: () => true,
  })
  await vi.waitFor(() => expect(alone.comments).toHaveLength(2))

  let answer = (_page: ReturnType<typeof page>) => {}
  vi.mocked(getThreadReply).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const reload = comments.reload()
  // Falls between the request and its answer, which still contains comment 1; the removal has to
  // outlast it.
  alone.remove('1')
  answer(page())
  await reload
  expect(alone.comments.map(({ id }) => id)).toEqual(['2'])
})

it("drops the link's comment once it turns out to be deleted", async () => {
  setActivePinia(createPinia())
  const post = readPostDetail({ id: 7 })
  // The list itself is empty, so the one comment that shows up below is the link's.
  vi.mocked(getThreadReply).mockResolvedValue({
    ...{ rows: [], total: 0, authorAnswerCount: 0, show_author_list: false },
  })
  vi.mocked(getThreadReplyByPost).mockResolvedValueOnce(readComment({ id: 8 }))
  const { alone } = usePostComments(() => post, {
    entry: readEntry({ id: '7', comment_id: '8' }),
    isLoaded: () => true,
  })
  await vi.waitFor(() => expect(alone.comments).toHaveLength(1))

  bus.emit('commentRemoved', '8')
  expect(alone.comments).toHaveLength(0)
})

// The last column lists the text keys of each expected call of choose: one call with two entries,
// or no call.
it.each([
  [
    'offers what can be done with the comment that was tapped last',
    false,
    [['comments.reply', 'comments.report']],
  ],
  ['offers nothing above the replies that were opened meanwhile', true, []],
])('%s', async (_, opensFloor, offered) => {
  setActivePinia(createPinia())
  // The test reads all recorded calls, so those of the previous row must not remain.
  vi.mocked(choose).mockReset()
  vi.mocked(getPostReply).mockResolvedValue({ rows: [], total: 0 })
  let answer = () => {}
  // What manage asks here waits on this one promise, which is refused in the end. The entries for
  // comment 9 are expected all the same.
  vi.mocked(isForumAdmin).mockReturnValue(new Promise((_, refuse) => (answer = refuse)))
  const post = readPostDetail({ id: 7 })
  const { comments } = usePostComments(() => post, { entry: readEntry({ id: '7' }), isLoaded: () => false })

  // Comment 8 is the viewer's own, by uid 1, and comment 9 is somebody else's.
  comments.manage(readComment({ id: 8, user: { uid: 1 } }))
  const other = readComment({ id: 9, user: { uid: 2 } })
  if (opensFloor) comments.floor.open(other)
  else comments.manage(other)
  answer()
  // One row expects no call of choose, so there is nothing to wait for. Letting the pending
  // promises run out gives an unwanted call the chance to appear.
  await flushPromises()
  const entries = vi.mocked(choose).mock.calls.map(([{ entries }]) => entries)
  expect(entries).toEqual(offered.map((keys) => keys.map((key) => ({ text: t(key) }))))
})
