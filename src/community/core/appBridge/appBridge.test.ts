/*
 * Plays the phone app's side of the bridge. Messages to the phone land in `post`, and the phone's
 * answers and events come in through the hooks that `answerPhone` puts on `window`. Those hooks
 * are exposed once for the whole run, so pending calls, their ids and the hidden state carry over
 * from test to test, while the surrounding frame and its mocks start fresh.
 */
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import * as pages from '@/kit/pages'
import { readAddress } from '@/kit/pages/address'
import { onAppHide, onAppShow } from '@/kit/system'
import { answerPhone, callPhone, postAppMessage } from '.'
import '../texts'

// Spying keeps the real functions running, which `closeOnBack` needs, and still lets the last test
// replace `getCurrentPages` and `pressBack`.
vi.mock('@/kit/pages', { spy: true })

const post = vi.fn<(message: string) => void>()
const goBack = vi.fn()
const sent = () => post.mock.calls.map(([message]): { id: number } => JSON.parse(message))
const call = (hook: string, ...data: unknown[]) => Reflect.get(window, hook)(...data)
const preview = (url: string) => callPhone({ method: 'previewImage', options: { urls: [url] } })

beforeAll(() => answerPhone({ onPageShow: () => {} }))
beforeEach(() => {
  post.mockReset()
  goBack.mockReset()
  const frame = document.createElement('iframe')
  frame.phoneSide = { hasOpened: vi.fn(), info: vi.fn(), post, goBack }
  vi.stubGlobal('frameElement', frame)
})
afterEach(() => {
  vi.unstubAllGlobals()
})

it('brings each answer to its own call, whatever comes first', async () => {
  const [first, second] = [preview('a.jpg'), preview('b.jpg')]
  const [one, other] = sent()
  // Ids come from one counter for the whole module, so only the step between two calls is certain.
  expect(other?.id).toBe((one?.id ?? 0) + 1)
  call('onAppUniFail', other?.id)
  // The failure has already removed this id from the waiting calls, so "complete" and the late
  // success find nothing to settle.
  call('onAppUniComplete', other?.id)
  call('onAppUniSuccess', other?.id, '{"late":true}')
  call('onAppUniSuccess', one?.id, '{"shown":1}')
  await expect(second).rejects.toMatchObject({ message: '操作失败' })
  expect(await first).toEqual({ shown: 1 })
})

it('fails a call that the phone never answers', async () => {
  // The clock must be faked before the call, because `callPhone` starts its ten-second timer at
  // once.
  vi.useFakeTimers()
  const unanswered = preview('a.jpg')
  vi.runAllTimers()
  vi.useRealTimers()
  await expect(unanswered).rejects.toMatchObject({ message: '操作失败' })
})

it('has the phone copy and share', () => {
  postAppMessage('copy', '分享口令')
  postAppMessage('WXSceneTimeline', '周末去哪', 'https://club.cn/#/7', '山野')
  expect(sent()).toEqual([
    { action: 'copy', payload: { summary: '分享口令' } },
    {
      action: 'share',
      payload: { scene: 'WXSceneTimeline', summary: '周末去哪', href: 'https://club.cn/#/7', title: '山野' },
    },
  ])
})

it('is in the background while the phone shows another page', () => {
  const changes: string[] = []
  onAppHide(() => changes.push('hide'))
  onAppShow(() => changes.push('show'))
  // The first show has nothing to uncover and the second hide finds the app already covered, so
  // four events make two changes.
  for (const hook of ['onPageShow', 'onPageHide', 'onPageHide', 'onPageShow']) call(hook)
  expect(changes).toEqual(['hide', 'show'])
})

it('closes popups first when the phone goes back, the newest before the others', () => {
  const [upper, gone, lower] = [ref(false), ref(false), ref(false)]
  const scope = effectScope()
  for (const isOpen of [upper, gone, lower]) {
    scope.run(() =>
      pages.closeOnBack(
        () => isOpen.value,
        () => (isOpen.value = false),
      ),
    )
  }
  // Opened in another order than registered: closing by registration would take `lower` first, but
  // `upper` was opened later.
  for (const isOpen of [lower, upper, gone]) isOpen.value = true
  // A layer that has closed by itself must not use up a press of the back button.
  gone.value = false

  call('onAppBack')
  expect([lower.value, upper.value]).toEqual([true, false])
  call('onAppBack')
  expect(lower.value).toBe(false)
  expect(goBack).not.toHaveBeenCalled()
})

it.each([
  [['pages/index/index'], 'leaves the community'],
  [['packageA/ucenter-list/page-fans'], 'leaves the community'],
  [['pages/auto-login/auto-login?sign=1'], 'leaves the community'],
  [['packageA/post-page/post-page'], 'goes back'],
  [['pages/index/index', 'packageA/post-page/post-page'], 'goes back'],
])('from %j the phone’s way back %s', (addresses, way) => {
  const opened = addresses.map((address) => readAddress(address))
  vi.mocked(pages.getCurrentPages).mockReturnValue(
    opened.map(({ route, query }) => ({ route, options: query })),
  )
  // The spy outlives each case, so its count is cleared; the resolved value keeps it from really
  // navigating.
  const back = vi.mocked(pages.pressBack).mockClear().mockResolvedValue()
  call('onAppBack')
  // Both ways are counted, so a press that did both would fail; `[way]` overwrites one of the
  // zeros.
  expect({
    'leaves the community': goBack.mock.calls.length,
    'goes back': back.mock.calls.length,
  }).toEqual({ 'leaves the community': 0, 'goes back': 0, [way]: 1 })
})
