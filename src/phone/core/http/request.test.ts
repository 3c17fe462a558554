/*
 * Runs the real request code against a stubbed `fetch` and a mocked `upload`, so that addressing,
 * headers, encryption and session handling all take part. Before each test, user 7 is logged in
 * with the token "secret". The tests then set an answer, make the call and look at what was sent,
 * how the promise settled and what became of the session. Navigation and feedback are mocked, so
 * being led to the login page shows only as a recorded call.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { openProtectedStorage } from '@/kit/storage/protected'
import { BaseUrl } from '../baseUrl'
import '../texts'
import { appLogin, BASE_URL, request, uploadFile, UserUtil } from '.'

/**
 * Vitest moves `vi.mock` above the imports, so what its factories use must be hoisted too. One
 * mock stands for both `relaunch` and `open`, so either kind of navigation is recorded.
 */
const relaunch = vi.hoisted(() => vi.fn(async () => {}))
vi.mock('../routes', () => ({ relaunch, open: relaunch }))
vi.mock('@/kit/feedback')
vi.mock('../api', async (load) => ({ ...(await load<object>()), addLoginLog: vi.fn() }))
const upload = vi.hoisted(() => vi.fn())
vi.mock('@/kit/network', async (load) => ({ ...(await load<object>()), upload }))

const back = vi.fn<typeof fetch>()
const expired = vi.fn()
bus.on('LOGIN_TOKEN_TIMEOUT', expired)

const reply = (body: unknown, status = 200) => new Response(JSON.stringify(body), { status })
const sent = (call = 0) => {
  const [url, init] = back.mock.calls[call] ?? []
  return { url: String(url), body: String(init?.body), headers: new Headers(init?.headers) }
}
const login = (token = 'secret') => UserUtil.save({ userId: 7, SHIRO_SESSION_ID: token })

// Clearing the mocks drops recorded calls, including those of `expired`, whose listener stays on
// the bus for the whole file. The protected store is opened before `login()` saves the session.
beforeEach(async () => {
  vi.clearAllMocks()
  vi.stubGlobal('fetch', back)
  await openProtectedStorage()
  login()
})

it.each([
  ['a success', { code: 200, data: [1] }, { code: 200, data: [1] }],
  ['a success as text', { code: '1' }, { code: 1 }],
  ['a known refusal', { code: 3001, data: { openId: 'o1' } }, { code: 3001, data: { openId: 'o1' } }],
  ['the map service', { infocode: '10000', tips: [] }, { tips: [] }],
])('resolves with the whole reply of %s', async (_, body, envelope) => {
  back.mockResolvedValue(reply(body))
  expect(await request({ url: BaseUrl.getCarList })).toMatchObject(envelope)
})

// A status other than 200, or a body that isn't a record, counts as unanswered whatever code it
// holds, so 502 with code 200 still fails. For the map service `infocode` decides instead of
// `code`.
it.each([
  ['the reason given', () => reply({ code: 500, message: '车辆不在线' }), '车辆不在线'],
  ['a refusal without words', () => reply({ code: 500 }), '获取数据失败'],
  ['a broken server', () => reply({ code: 200 }, 502), '获取数据失败'],
  ['a cut-off answer', () => new Response('{"code":200,"da'), '获取数据失败'],
  ['a map refusal', () => reply({ code: 200, infocode: '10001' }), '获取数据失败'],
  ['a lost connection', () => Promise.reject(new TypeError('offline')), '请求失败!'],
])('rejects with a message for %s', async (_, answer, message) => {
  vi.spyOn(console, 'error').mockReturnValue()
  back.mockImplementation(async () => answer())
  await expect(request({ url: BaseUrl.getCarList })).rejects.toMatchObject({ code: 300, message })
})

// The caller passes a token header of its own, "mine". For our back-end the session's token is
// spread last and replaces it; elsewhere the header goes out as given. The slash after the base
// address is part of the comparison, so a longer host name doesn't match. Absolute addresses
// aren't encrypted by default, even our own.
it.each([
  ['a telematics path', BaseUrl.sendTask, {}, { token: true, enciphered: true }],
  [
    'a body that must stay readable',
    BaseUrl.sendTask,
    { encrypt: false },
    { token: true, enciphered: false },
  ],
  ['the map service', BaseUrl.amapGeocodeRegeo, {}, { token: false, enciphered: false }],
  ['an address of our own', `${BASE_URL.openApi}/file`, {}, { token: true, enciphered: false }],
  ['a host that begins like ours', `${BASE_URL.openApi}.evil.com/x`, {}, { token: false, enciphered: false }],
  ['an address elsewhere', 'https://else.where/openApi/x', {}, { token: false, enciphered: false }],
])('sends to %s what it may know', async (_, url, options, expected) => {
  back.mockResolvedValue(reply({ code: 200 }))
  await request({
    url,
    method: 'POST_FORM',
    data: { vin: 'LF1' },
    header: { 'x-auth-token': 'mine' },
    ...options,
  })
  const { headers, body } = sent()
  expect(headers.get('x-auth-token') === 'secret').toBe(expected.token)
  expect(body.startsWith('rsaParam=')).toBe(expected.enciphered)
  expect(body.includes('LF1')).toBe(!expected.enciphered)
})

it('sends every POST with a key, and a wish with the same one until an answer comes', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  // Makes one try and returns the key found in the address sent. Failures are swallowed, because
  // only the key matters here.
  const key = async (answer: Response | Error, once?: true) => {
    back.mockImplementationOnce(async () => (answer instanceof Error ? Promise.reject(answer) : answer))
    await request({ url: BaseUrl.fenceList, method: 'POST', data: { vin: 'LF1' }, once }).catch(() => {})
    return new URL(String(back.mock.lastCall?.[0]), location.href).searchParams.get('request_key')
  }
  expect(await key(reply({ code: 200 }))).not.toBe(await key(reply({ code: 200 })))
  const lost = await key(new TypeError('offline'), true)
  expect(await key(new Response('{"code":200,"da'), true)).toBe(lost)
  // A refusal is an answer too. This try still carries the old key but settles the wish, so the
  // next one gets a new key. The cut-off body before it settled nothing.
  expect(await key(reply({ code: 500 }), true)).toBe(lost)
  expect(await key(reply({ code: 200 }), true)).not.toBe(lost)
})

// The first reply has no token and the second comes from another host, so user 7 stays. Only the
// third meets both conditions.
it('takes a session only from our back-end, and only with its token', async () => {
  const user = { userId: 8 }
  const ask = (url: string, data: object) => {
    back.mockResolvedValue(reply({ code: 200, data }))
    return request({ url })
  }
  await ask(BaseUrl.getUserInfo, { user })
  await ask('https://else.where/login', { user, token: 'theirs' })
  expect(UserUtil.get()?.userId).toBe('7')
  await ask(BaseUrl.getUserInfo, { user, token: 'new' })
  expect(UserUtil.get()).toMatchObject({ userId: '8', SHIRO_SESSION_ID: 'new' })
})

it('ends a session that the back-end no longer knows, once, and tells whose it was', async () => {
  const left = vi.fn()
  const stop = bus.on('USER_LOGIN_OUT', left)
  back.mockImplementation(async () => reply({ code: 401, message: 'who?' }))
  // Both requests leave with the same token. The first 401 ends the session, so the second finds
  // that its token is no longer the current one and keeps the back-end's own message.
  const answers = await Promise.allSettled([
    request({ url: BaseUrl.getCarList }),
    request({ url: BaseUrl.fenceList }),
  ])
  stop()
  expect(answers).toMatchObject([
    { reason: { code: 401, message: '当前账号已退出，请重新登录' } },
    { reason: { code: 401, message: 'who?' } },
  ])
  // The event goes out for each 401, before `expire` decides whether the session ends. The logout
  // and the relaunch happen once.
  expect(expired).toHaveBeenCalledTimes(2)
  expect(left.mock.calls).toMatchObject([[{ userId: '7' }, false]])
  expect(relaunch.mock.calls).toEqual([['/pages/login/enterLogin']])
  expect(UserUtil.isLogin()).toBe(false)
})

it('keeps a new login when an answer to the former one is late', async () => {
  let answer: ((reply: Response) => void) | undefined
  back.mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const late = request({ url: BaseUrl.getCarList })
  // The request has already read the token "secret" by now, as it runs synchronously up to its
  // first wait. The late 401 therefore doesn't match "newer".
  login('newer')
  answer?.(reply({ code: 401 }))
  await expect(late).rejects.toMatchObject({ code: 401 })
  expect(UserUtil.isLogin()).toBe(true)
})

it('logs out on the phone even when the back-end cannot be reached', () => {
  back.mockRejectedValue(new TypeError('offline'))
  vi.spyOn(console, 'error').mockReturnValue()
  // Nothing is awaited, so the session must be gone before the failed call settles, yet the
  // request must have taken the token before that.
  UserUtil.logout()
  expect(sent().headers.get('x-auth-token')).toBe('secret')
  expect(UserUtil.get()).toBeUndefined()
})

// `request` accepts 3001, so `appLogin` itself throws that envelope, with the `openId` that the
// sign-up needs. It rejects 500, which `appLogin` shows as a toast and turns into `Cancelled`.
it('hands a rider without an account to the sign-up, and shows any other refusal itself', async () => {
  back.mockImplementation(async () => reply({ code: 3001, data: { openId: 'o1' } }))
  await expect(appLogin(BaseUrl.wxLogin, {})).rejects.toMatchObject({ data: { openId: 'o1' } })
  back.mockImplementation(async () => reply({ code: 500, message: '密码错误' }))
  await expect(appLogin(BaseUrl.pwdLogin, {})).rejects.toMatchObject({ name: 'Cancelled' })
  const { toast } = await import('@/kit/feedback')
  expect(toast).toHaveBeenCalledWith({ text: '密码错误', duration: 2000 })
})

// An upload's answer arrives as text and is parsed here. Unlike `request`, an upload treats 3001
// as a failure.
it.each([
  ['a kept file', '{"code":"1","data":[{"id":3}]}', undefined],
  ['a refusal', '{"code":500,"message":"文件过大"}', { code: 300, message: '文件过大' }],
  ['a code that only requests accept', '{"code":3001}', { code: 300, message: '网络异常' }],
  ['a proxy page', '<html>', { code: 300, message: '网络异常' }],
  ['a lapsed login', '{"code":401}', { code: 401, message: '当前账号已退出，请重新登录' }],
])('answers an upload that met %s', async (_, data, failure) => {
  upload.mockResolvedValue({ status: 200, data })
  const answer = uploadFile({ url: BaseUrl.uploadFile, filePath: '_doc/a.png', name: 'files' })
  if (failure) await expect(answer).rejects.toMatchObject(failure)
  else expect((await answer).data).toEqual([{ id: 3 }])
  expect(upload.mock.lastCall).toMatchObject([{ name: 'files', headers: { 'x-auth-token': 'secret' } }])
  // For a kept file `failure` is undefined, so the rider must still be logged in; only the 401
  // case expects the session to end.
  expect(UserUtil.isLogin()).toBe(failure?.code !== 401)
})

it('uploads to another host without the token, and lets it end no session', async () => {
  upload.mockResolvedValue({ status: 200, data: '{"code":401}' })
  await expect(uploadFile({ url: 'https://else.where/up', filePath: '_doc/a.png' })).rejects.toBeDefined()
  // Searches the whole call as text, so the token would be noticed in any field, not just in the
  // headers.
  expect(JSON.stringify(upload.mock.lastCall)).not.toContain('secret')
  expect(upload.mock.lastCall).toMatchObject([{ credentials: false }])
  expect(UserUtil.isLogin()).toBe(true)
})
