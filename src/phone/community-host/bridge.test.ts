/*
 * Feeds messages to the handler from `createBridge`, with the devices, the feedback and the pages
 * mocked. What the document would hear is read from `call`, what the phone would do from the
 * mocks. Answers come asynchronously, so the tests wait for a number of calls before they compare.
 * The mocks are shared and therefore cleared before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { copyText, share } from '@/kit/devices'
import { previewImages, toast } from '@/kit/feedback'
import { open } from '@/phone/core/routes'
import { createBridge } from './bridge'

vi.mock('@/kit/devices')
vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')

const call = vi.fn()
const reloadPage = vi.fn()
const handlePostMessage = createBridge({ call, reloadPage })

beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(open).mockResolvedValue({ emit() {}, on: () => () => {}, once: () => () => {}, off() {} })
  // A preview that stays open: the promise never settles, so an answer to `previewImage` proves
  // that the bridge doesn't wait for it.
  vi.mocked(previewImages).mockReturnValue(new Promise(() => {}))
})

it('runs the few functions that documents may use, and answers each by its id', async () => {
  const url = '/pages/webview/webview?url=https%3A%2F%2Fa.example'
  handlePostMessage([
    { action: 'uni', id: 0, method: 'navigateTo', options: { url } },
    { action: 'uni', id: 1, method: 'previewImage', options: { urls: ['a.jpg', 'b.jpg'], current: 'b.jpg' } },
    { action: 'uni', id: 2, method: 'getSystemInfo', options: {} },
  ])
  // Three requests, each answered by its outcome and then by its completion: 3 × 2 = 6 calls.
  await vi.waitFor(() => expect(call).toHaveBeenCalledTimes(6))
  expect(open).toHaveBeenCalledExactlyOnceWith(url)
  expect(previewImages).toHaveBeenCalledWith({
    urls: ['a.jpg', 'b.jpg'],
    current: 'b.jpg',
    indicator: 'number',
  })
  expect(call).toHaveBeenCalledWith('onAppUniSuccess', 0, undefined)
  expect(call).toHaveBeenCalledWith('onAppUniSuccess', 1, undefined)
  // The result travels as JSON text in the third argument.
  const info: unknown = JSON.parse(
    call.mock.calls.find(([hook, id]) => hook === 'onAppUniSuccess' && id === 2)?.[2],
  )
  expect(info).toMatchObject({
    safeArea: { height: window.innerHeight },
    safeAreaInsets: { bottom: 0 },
    screenHeight: window.innerHeight,
    statusBarHeight: 0,
  })
})

// Refused are an unlisted function, a name that every object inherits and a lookup in a plain
// object would find, another page of the app, and a path that merely resembles the permitted one.
it.each([
  ['makePhoneCall', { phoneNumber: '110' }],
  ['constructor', {}],
  ['navigateTo', { url: '/pages/baseInfo/accountSecurity/accountSecurity' }],
  ['navigateTo', { url: 'pages/webview/webview2?pageRoute=/' }],
])('refuses %s %o', async (method, options) => {
  handlePostMessage([{ action: 'uni', id: 5, method, options }])
  await vi.waitFor(() => expect(call).toHaveBeenCalledTimes(2))
  expect(call.mock.calls).toEqual([
    ['onAppUniFail', 5, undefined],
    ['onAppUniComplete', 5, undefined],
  ])
  expect(open).not.toHaveBeenCalled()
})

it('hands on why a function failed', async () => {
  // Without `urls` the bridge waits for the preview's own promise, so this rejection reaches the
  // document.
  vi.mocked(previewImages).mockRejectedValue({ code: 0, message: '没有图片' })
  handlePostMessage([{ action: 'uni', id: 3, method: 'previewImage', options: {} }])
  await vi.waitFor(() => expect(call).toHaveBeenCalledTimes(2))
  expect(call).toHaveBeenCalledWith('onAppUniFail', 3, '{"code":0,"message":"没有图片"}')
})

// An empty title falls back to the summary and then to the link, an empty summary to the link.
it.each([
  [
    { title: '标题', summary: '摘要' },
    { title: '标题', summary: '摘要' },
  ],
  [
    { title: '', summary: '摘要' },
    { title: '摘要', summary: '摘要' },
  ],
  [
    { title: '', summary: '' },
    { title: 'https://a.example', summary: 'https://a.example' },
  ],
])('shares a link with the words it has: %o', (words, card) => {
  const payload = { scene: 'WXSceneTimeline', href: 'https://a.example', ...words }
  // The second message differs only in its unknown scene and must not be shared.
  handlePostMessage([
    { action: 'share', payload },
    { action: 'share', payload: { ...payload, scene: 'Elsewhere' } },
  ])
  expect(share.web).toHaveBeenCalledExactlyOnceWith({
    scene: 'timeline',
    href: 'https://a.example',
    picture: '/static/img/logo.png',
    ...card,
  })
})

it('copies and says so, before it reloads, and ignores the rest', async () => {
  // The first copy succeeds and the second fails, for one toast of each kind.
  vi.mocked(copyText).mockResolvedValueOnce().mockRejectedValueOnce({ code: 1, message: '' })
  const copy = { action: 'copy', payload: { summary: '路书' } }
  handlePostMessage([
    null,
    'copy',
    { action: 'wipe' },
    { action: 'uni' },
    copy,
    { action: 'reloadPage' },
    copy,
  ])
  await vi.waitFor(() => expect(toast).toHaveBeenCalledTimes(2))
  expect(copyText).toHaveBeenCalledWith('路书')
  // Call order counts from 1 across all mocks, so the fallback 0 fails the comparison if
  // `reloadPage` never ran.
  expect(vi.mocked(copyText).mock.invocationCallOrder[0]).toBeLessThan(
    reloadPage.mock.invocationCallOrder[0] ?? 0,
  )
  expect(vi.mocked(toast).mock.calls.flat()).toMatchObject([{ icon: 'success' }, { icon: 'fail' }])
  expect(call).not.toHaveBeenCalled()
})
