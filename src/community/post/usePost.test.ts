/*
 * Checks how usePost loads a post or an activity, and what it keeps when an answer comes late, is
 * refused or meets a cached copy. The API modules are mocked, so the tests set the answers
 * themselves and call record.reload by hand. isResolve lets load get past its wait for onLaunched.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { bus } from '@/kit/bus'
import { getEvent } from '@/community/api/event'
import { getThreadInfo, userBrowsingHistory } from '@/community/api/posts'
import { type PostDetail, readPostDetail } from '@/community/api/records/post'
import { Refused } from '@/community/core/http'
import { isResolve } from '@/community/core/launched'
import { useInit } from '@/community/store'
import { tapPost } from '@/community/ui/post/postChanges'
import { readEntry } from './entry'
import { usePost } from './usePost'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/event')
vi.mock('@/community/api/posts')
vi.mock('@/community/ui/login/askToLogIn', () => ({ useAskToLogIn: () => vi.fn() }))
// This delay does nothing, so the page's way out after a refusal doesn't run here.
vi.mock('@/community/ui/page/delay', () => ({ useDelay: () => vi.fn() }))

it('keeps what was tapped while the post was under way', async () => {
  setActivePinia(createPinia())
  isResolve()
  // arrive calls catch on the result, so the mock has to return a promise.
  vi.mocked(userBrowsingHistory).mockResolvedValue('')
  // Makes a new object per call: a tap changes the loaded one in place and must not reach the late
  // answer that way.
  const detail = () => readPostDetail({ id: 7, support_count: 7, collect_count: 2, user: { uid: 3 } })
  let answer = (_post: PostDetail) => {}
  vi.mocked(getThreadInfo).mockResolvedValueOnce(detail())
  vi.mocked(getThreadInfo).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const { record } = usePost(readEntry({ id: '7' }))
  await record.reload()

  const reload = record.reload()
  // load empties its list of missed updates just before this request, so an earlier tap would not
  // be replayed.
  await vi.waitFor(() => expect(getThreadInfo).toHaveBeenCalledTimes(2))
  tapPost(record.data!, { is_support: true })
  bus.emit('followChanged', '3', true)
  // The answer brings its own collect count, 3, but still has 7 likes. Replaying the tap makes
  // them 8.
  answer({ ...detail(), is_collect: true, collect_count: 3 })
  await reload
  expect(record.data).toMatchObject({
    ...{ is_support: true, support_count: 8, user: { is_follow: true } },
    ...{ is_collect: true, collect_count: 3 },
  })
})

const refused = (info: string, details = {}) =>
  new Refused({
    statusCode: 200,
    data: { code: 400, msg: 'error', data: { info, ...details } },
    header: {},
    config: { url: '' },
  })

it('offers the login to a guest for whom an activity is closed', async () => {
  setActivePinia(createPinia())
  // Without this setting load would return null and not ask getEvent.
  useInit().setInitConfig({ open_list: ['event'] })
  isResolve()
  vi.mocked(getEvent).mockRejectedValue(refused('请先登录', { need_login: 1 }))
  const activity = usePost(readEntry({ activityId: '32' }))
  await activity.record.reload()
  expect(activity).toMatchObject({ record: { data: null }, isForMembers: true })
})

it('keeps the post that is being read when the back-end is too busy, and says why no other one opens', async () => {
  setActivePinia(createPinia())
  isResolve()
  vi.mocked(userBrowsingHistory).mockResolvedValue('')
  vi.mocked(getThreadInfo)
    .mockResolvedValueOnce(readPostDetail({ id: 7 }))
    .mockRejectedValue(refused('系统繁忙，请稍后再试'))
  const post = usePost(readEntry({ id: '7' }))
  await post.record.reload()
  await post.record.reload()
  expect(post.record.data?.id).toBe('7')

  // One text for each way through followRefusal after the login check: a passing refusal, no
  // access and a paid board.
  for (const reason of ['系统繁忙，请稍后再试', '没有访问权限', '付费版块内容,购买后查看']) {
    vi.mocked(getThreadInfo).mockRejectedValue(refused(reason))
    const other = usePost(readEntry({ id: '8' }))
    await other.record.reload()
    expect([other.record.data, other.refusal]).toEqual([null, reason])
  }
})

it('opens again as a list has changed it meanwhile', async () => {
  setActivePinia(createPinia())
  isResolve()
  vi.mocked(userBrowsingHistory).mockResolvedValue('')
  vi.mocked(getThreadInfo).mockResolvedValue(readPostDetail({ id: 7, support_count: 7 }))
  // Stopping the scope ends the page's watchers, so the change below has to reach the post through
  // the cache.
  const page = effectScope()
  await page.run(() => usePost(readEntry({ id: '7' })))?.record.reload()
  page.stop()

  bus.emit('postChanged', '7', { is_support: true })
  expect(usePost(readEntry({ id: '7' })).record.data).toMatchObject({ is_support: true, support_count: 8 })
})
