/*
 * Tests how likes, deletions, comments and new names spread from one place to the lists that show
 * a post, and which page a post opens. Changes travel over the bus, so the tests emit them by hand
 * or cause them with a like, then look at the rows. Requests and navigation are mocked, while the
 * store, the bus and the snapshot in local storage are real.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { bus } from '@/kit/bus'
import { toast } from '@/kit/feedback'
import { pageUrl } from '@/kit/pageUrl'
import { likePost } from '@/community/api/posts'
import { readPost } from '@/community/api/records/post'
import { useRows } from '@/community/core/pagedList'
import { open } from '@/community/core/routes'
import { useInit } from '@/community/store'
import { openPost, readPrePostData } from './openPost'
import { complaintQuery } from './postActions'
import { usePostChanges } from './postChanges'
import { toggleLike } from './postToggles'
import './texts'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/posts')
vi.mock('@/community/core/routes')
vi.mock('../login/session', () => ({ judgeLoginRedirect: () => true }))

/**
 * A fresh object each time, so two entries are separate copies of post 7 as two lists would hold
 * them. The count comes as text and is expected as a number.
 */
const entry = (fields = {}) => readPost({ id: 7, post_id: 507, type: 1, support_count: '7', ...fields })

beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  setActivePinia(createPinia())
  useInit().setInitConfig({ open_list: ['video_immersion'] })
})

it('shows a like in every list at once, and takes it back when it is refused', async () => {
  const [post, copy] = [entry(), entry()]
  // The scope takes the place of a mounted list. Stopping it removes its listeners, which would
  // otherwise hear the events of later tests.
  const otherList = effectScope()
  otherList.run(() => usePostChanges(() => ({ rows: [copy] })))

  vi.mocked(likePost).mockResolvedValueOnce({ info: '操作成功', support_count: 8 })
  await toggleLike(post)
  expect(likePost).toHaveBeenCalledWith(post, true)
  expect(toast).toHaveBeenLastCalledWith('点赞成功')

  vi.mocked(likePost).mockRejectedValueOnce({ code: 400, message: '操作太频繁' })
  const tap = toggleLike(post)
  // Checked before the request is settled: the like is gone from the other list at once, and 8
  // becomes 7. The refusal then has to restore both copies to 8.
  expect(copy).toMatchObject({ is_support: false, support_count: 7 })
  await tap
  expect([post, copy]).toMatchObject(Array(2).fill({ is_support: true, support_count: 8 }))
  otherList.stop()
})

it('keeps a like and a deletion although a list that was loading has the posts from before', async () => {
  const list = useRows(async () => [entry(), entry({ id: 8 })])
  const scope = effectScope()
  scope.run(() => usePostChanges(() => list))
  // Not awaited yet, so the two events below arrive while the old rows are still on their way.
  const loaded = list.reload()
  bus.emit('postChanged', '7', { is_support: true })
  bus.emit('postRemoved', '8')
  await loaded
  // The event carries no count; the row loaded with 7 has to gain one for the like.
  expect(list.rows).toMatchObject([{ id: '7', is_support: true, support_count: 8 }])

  // A later answer knows better.
  await list.reload()
  // This load began after the changes, so its rows stand as they came and post 8 is back.
  expect(list.rows).toHaveLength(2)
  scope.stop()
})

it('counts a new comment on an activity in its row', () => {
  // The row is found by its event's id, 31, not by the post's own id, 7.
  const row = entry({ type: 13, reply_count: 3, event: { id: 31 } })
  const scope = effectScope()
  scope.run(() => usePostChanges(() => ({ rows: [row] })))
  // A change without a reply count must leave the old one alone.
  bus.emit('activityChanged', '31', { is_collect: true })
  expect(row.reply_count).toBe(3)
  bus.emit('activityChanged', '31', { reply: 4 })
  expect(row.reply_count).toBe(4)
  scope.stop()
})

it('shows a new name on what its member has posted, unless it is anonymous', () => {
  const user = { uid: 1, nickname: 'old' }
  const rows = [entry({ user }), entry({ user, nameless_id: 9 })]
  const scope = effectScope()
  scope.run(() => usePostChanges(() => ({ rows })))
  bus.emit('authorChanged', '1', { nickname: 'new' })
  expect(rows.map((post) => post.user.nickname)).toEqual(['new', 'old'])
  scope.stop()
})

it.each([
  [undefined, '取消点赞'],
  ['已取消点赞', '已取消点赞'],
])('says of a like that is taken back what its page wants: %s', async (unliked, text) => {
  vi.mocked(likePost).mockResolvedValue({ info: '操作成功', support_count: 6 })
  await toggleLike(entry({ is_support: 1 }), unliked)
  expect(toast).toHaveBeenLastCalledWith(text)
})

it.each([
  [{}, {}, 'post-page?id=7', true],
  [{}, { comment: true, noBlackList: true }, 'post-page?id=7&comment=1&noBlackList=true', true],
  [{ type: 12 }, {}, 'post-page?id=7', false],
  [{ type: 13, event: { id: 31 } }, { videoShowPattern: 2 }, 'post-page?activityId=31', false],
  [{ type: 6 }, { videoShowPattern: 1 }, 'post-page?id=7', true],
  [
    { type: 6, index_top: 1 },
    { videoShowPattern: 2, channelId: 2 },
    'immersive-browse?id=7&channelId=2&immersiverIndex=0&immersiverPage=0&isIndexTop=1',
    false,
  ],
])('opens %j with %j', async (fields, options, address, hasSnapshot) => {
  await openPost(entry(fields), options)
  // Only the route's last part and its query are compared; undefined query values are expected to
  // be left out of the address.
  const [route = '', { query = {} } = {}] = vi.mocked(open).mock.lastCall ?? []
  expect(pageUrl(route, query).split('/').pop()).toBe(address)
  // A snapshot is expected only where the post page can use it: not for a question, an activity or
  // the immersive feed. Storage is emptied before each case, so it can't come from an earlier one.
  expect(readPrePostData('7')?.support_count).toBe(hasSnapshot ? 7 : undefined)
  // A snapshot of post 7 must not be shown for another post.
  expect(readPrePostData('8')).toBeUndefined()
})

it('cuts a reported text between characters and keeps it inside its query value', () => {
  // The text before the emoji is 7 + 42 = 49 units long and the emoji takes two more, so a cut at
  // 50 would split it. It has to go as a whole. Unescaped, `&id=1` would add a second id and `#`
  // would end the query.
  const summary = `a&id=1#${'长'.repeat(42)}🏍`
  const { searchParams } = new URL(pageUrl('https://site.test/', complaintQuery(entry({ summary }))))
  expect([searchParams.getAll('id'), searchParams.get('text')]).toEqual([['7'], summary.slice(0, 49)])
})
