/*
 * Runs `useMentions` in an effect scope against a stubbed `http.post`, and checks how a refresh
 * merges rows and what a reply hands to the comment input. The page hooks are mocked, so the tests
 * call `list.reload()` and the registered pull-down callback themselves. Each test stops its scope
 * at the end, which ends the effects created in it.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { bus } from '@/kit/bus'
import { onPullDownRefresh } from '@/kit/pages'
import { http } from '@/community/core/http'
import { useMentions } from './useMentions'

vi.mock('@/kit/pages')
vi.mock('@/community/ui/login/memberPage')
vi.mock('@/community/ui/page/reloadAfter')
vi.mock('@/community/ui/viewer', () => ({ isViewer: (uid: string) => uid === '7' }))
/**
 * Hoisted, because the `vi.mock` factory that uses it is moved above the ordinary declarations.
 */
const open = vi.hoisted(() => vi.fn())
vi.mock('@/community/comments', () => ({ useCommentInput: () => ({ isFree: () => true, open }) }))

/**
 * `notice` runs anew for each request, so a test can change the answer between two loads.
 */
function answerWith(notice: () => object[]): void {
  vi.spyOn(http, 'post').mockImplementation(async () => ({
    statusCode: 200,
    header: {},
    config: { url: '' },
    data: { code: 200, msg: 'ok', data: { notice: notice() } },
  }))
}

it('adds what a refresh brings below the shown rows, without a post that was deleted meanwhile', async () => {
  let ids = [1, 2]
  answerWith(() => ids.map((id) => ({ id, thread: { id: id * 10 } })))
  const scope = effectScope()
  const { list } = scope.run(useMentions)!
  await list.reload()

  ids = [3, 1, 2]
  const refreshed = vi.mocked(onPullDownRefresh).mock.calls[0]?.[0]()
  // Row 1 belongs to post 10, which goes while the refresh is still under way. Row 2 then keeps
  // its place and the new row 3 follows it.
  bus.emit('postRemoved', '10')
  await refreshed
  expect(list.rows.map(({ id }) => id)).toEqual(['2', '3'])
  scope.stop()
})

// The last column is the expected floor: the comment's own id 5 when it quotes nothing, or 9 for a
// reply, even if what it answered is gone.
it.each([
  ['a comment', { post_id: 0, post_content: [] }, '5'],
  ['a comment that quotes nothing', { post_id: 9 }, '5'],
  ['a reply', { post_id: 9, post_content: { content: '几点？' } }, '9'],
  ['a reply to what is gone', { post_id: 9, post_content: null }, '9'],
])('answers %s where it stands, as the author of the post', async (_, { post_id, ...quoted }, floorId) => {
  answerWith(() => [
    {
      id: 1,
      own_post_id: 5,
      post_id,
      thread: { id: 3, user: { uid: 7 } },
      post: { id: 5, tid: 3, ...quoted },
    },
  ])
  const scope = effectScope()
  const { list, getAtMyInfo } = scope.run(useMentions)!
  await list.reload()
  getAtMyInfo(list.rows[0]!)
  expect(open).toHaveBeenLastCalledWith(
    expect.objectContaining({ floorId, commentId: '5', post: expect.objectContaining({ is_me: true }) }),
  )
  scope.stop()
})
