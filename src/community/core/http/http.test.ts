/*
 * Drives `http`, the reply readers and the request cache together over a stubbed `fetch`. Each
 * test starts with empty storage, rider 1 logged in and a server that numbers its answers, so a
 * repeated number means that the cache or a shared request replied. The session is whatever the
 * storage holds at that moment, which is why logging in or out between two calls is enough to
 * invalidate what was cached.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { failureText } from '@/kit/failure'
import { webStorage } from '@/kit/storage'
import { dataOf, http, infoOf, pageOf, requestCache } from '.'
import '../texts'

const ok = (data: unknown) => Response.json({ code: 200, msg: 'ok', data })
const refusal = (data: unknown, more = {}) => Response.json({ code: 400, msg: 'error', data, ...more })

const server = vi.fn<typeof fetch>()
/**
 * Reads one call to the server, by default the latest. `Headers` makes the lookup of names ignore
 * case.
 */
const sent = (index = -1) => {
  const [url, { headers, body } = {}] = server.mock.calls.at(index) ?? []
  return { url, headers: new Headers(headers), body }
}

/**
 * The cache knows a session by uid and expiry, here "1@2000". The token's text isn't part of it,
 * so a new login of the same rider needs another expiry to count as one.
 */
function logIn(uid: number, token: string, expiry: number): void {
  webStorage.set('token', token)
  webStorage.set('token_time', expiry)
  webStorage.set('userInfo', { uid })
}

function logOut(): void {
  for (const key of ['token', 'token_time', 'userInfo']) webStorage.remove(key)
}

/**
 * The cache key ends in "/agapi/com/forumIndex7": path plus `uni`, without the method or `data`.
 */
const forum = (cacheTime = 3600) =>
  http.request({
    url: '/agapi/com/forumIndex',
    method: 'POST',
    data: { fid: 7 },
    cache: { cacheTime, uni: 7 },
  })
const firstPage = () => http.request({ url: 'agapi/com/forumPostList', list: 'forumPostList7' })

beforeEach(() => {
  // Only `Date` is faked: ages move by hand, while promises and real timers still run.
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.stubGlobal('fetch', server)
  localStorage.clear()
  logIn(1, 'first', 2_000)
  // Counts only default answers; one queued with a `Once` mock leaves the number as it is.
  let answers = 0
  server.mockReset().mockImplementation(async () => ok({ answer: ++answers }))
})
afterEach(() => {
  vi.useRealTimers()
})

it('sends every POST with a key, which a change that counts once keeps until an answer comes', async () => {
  const key = async (answer: Response, repeat: 'once' | 'toggle') => {
    server.mockResolvedValueOnce(answer)
    await http.change('agapi/user/follow', { uid: 3 }, repeat).catch(() => {})
    return new URL(String(sent().url)).searchParams.get('request_key')
  }
  // A function, because the body of a `Response` can be read only once.
  const cutOff = () => new Response('{"code":200,"da')
  expect(await key(cutOff(), 'toggle')).not.toBe(await key(ok({}), 'toggle'))
  const lost = await key(cutOff(), 'once')
  expect(await key(new Response('{}', { status: 502 }), 'once')).toBe(lost)
  // A refusal is an answer too. It still goes out under the kept key, but then releases it, so the
  // next request gets a new one.
  expect(await key(refusal('太频繁'), 'once')).toBe(lost)
  expect(await key(ok({}), 'once')).not.toBe(lost)
})

it('reaches one resource by both forms of a path, with the token of the moment', async () => {
  await http.get('/agapi/user/getSignList', { page: 2 })
  expect(sent().headers.get('access-token')).toBe('first')
  logOut()
  await http.get('agapi/user/getSignList', { page: 2 })
  // An absent header would read as null; "" proves that it is sent empty.
  expect(sent().headers.get('access-token')).toBe('')
  expect(sent().headers.get('platform-token')).not.toBe('')
  expect(sent(0).url).toBe(`${location.origin}/agapi/user/getSignList?page=2`)
  expect(sent(1).url).toBe(sent(0).url)
})

it('shares a cacheable request that is under way, but not with the next member', async () => {
  const replies = [firstPage(), firstPage()]
  // The new session raises the removal count at the next cache access, so the request under way is
  // no longer shared.
  logIn(2, 'second', 2_000)
  replies.push(firstPage())
  const answers = (await Promise.all(replies)).map(({ data }) => data.data)
  expect(answers).toEqual([{ answer: 1 }, { answer: 1 }, { answer: 2 }])
})

it('answers from storage until the time is over, or the phone’s clock is set back', async () => {
  const first = await forum()
  // At 3,599 seconds the answer still holds; one more second reaches the limit of 3,600, which
  // already counts as too old.
  vi.advanceTimersByTime(3_599_000)
  expect(await forum()).toMatchObject({ data: first.data, config: { data: { fid: 7 } } })
  vi.advanceTimersByTime(1000)
  expect((await forum()).data.data).toEqual({ answer: 2 })
  // The age is now minus a day. Its absolute value is compared, so the answer doesn't stay valid
  // until the clock catches up.
  vi.setSystemTime(Date.now() - 86_400_000)
  expect((await forum()).data.data).toEqual({ answer: 3 })
})

it.each<[string, () => void, { forum: boolean; list: boolean }]>([
  ['nothing happens', () => {}, { forum: true, list: true }],
  ['the session is restored', () => logIn(1, 'first', 2_000), { forum: true, list: true }],
  ['somebody logs out', logOut, { forum: false, list: false }],
  ['the same rider logs in again', () => logIn(1, 'second', 3_000), { forum: false, list: false }],
  ['another account comes', () => logIn(2, 'other', 2_000), { forum: false, list: false }],
  [
    'the forum is dropped',
    () => requestCache.clearInterfaceStorage('/agapi/com/forumIndex', 7),
    { forum: false, list: true },
  ],
  [
    'it is dropped by its path without the "/"',
    () => requestCache.clearInterfaceStorage('agapi/com/forumIndex', 7),
    { forum: false, list: true },
  ],
  [
    'it is dropped by its whole key',
    () => requestCache.remove(`${http.baseUrl}/agapi/com/forumIndex7`),
    { forum: false, list: true },
  ],
  ['a post was liked', () => requestCache.removeAllListCache(), { forum: true, list: false }],
])('keeps what still holds when %s', async (_, happen, isKept) => {
  await forum()
  await firstPage()
  requestCache.put('userjifen', 320)
  happen()
  const before = server.mock.calls.length
  await forum()
  // An unchanged number of calls means that the cache answered.
  expect(server.mock.calls.length === before).toBe(isKept.forum)
  const between = server.mock.calls.length
  await firstPage()
  expect(server.mock.calls.length === between).toBe(isKept.list)
  // A plain value outlives the dropping of responses and lists; only a change of session clears
  // it, and those are the rows where both flags are false.
  expect(requestCache.get('userjifen')).toBe(isKept.forum || isKept.list ? 320 : '')
})

it.each([
  ['its reader has gone', () => logIn(2, 'other', 2_000)],
  ['a write has made it old', () => requestCache.removeRequestCache('/agapi/com/forumIndex7')],
])('does not keep an answer that arrives after %s', async (_, happen) => {
  // Not awaited: the request has noted the removal count before `happen` raises it, so its answer
  // reaches the caller but isn't stored. The count rises even if the dropped key held nothing.
  const late = forum()
  happen()
  await late
  expect((await forum()).data.data).toEqual({ answer: 2 })
})

it('asks for fresh data past the cache, and caches that', async () => {
  await forum()
  // Without `data` and by GET, this still has the key that `forum` uses, so its answer replaces
  // that one.
  const cached = { url: '/agapi/com/forumIndex', cache: { cacheTime: 3600, uni: 7 } }
  expect((await http.request({ ...cached, fresh: true })).data.data).toEqual({ answer: 2 })
  expect((await forum()).data.data).toEqual({ answer: 2 })
})

it('keeps no refusal and no failure', async () => {
  server.mockResolvedValueOnce(refusal({ info: '版块维护中' }))
  expect((await forum()).data.msg).toBe('error')
  // The failed request also has to leave the map of those under way, or the next call could share
  // its rejection.
  server.mockRejectedValueOnce(new TypeError('offline'))
  await expect(forum()).rejects.toMatchObject({ message: expect.stringContaining('网络') })
  expect((await forum()).data.msg).toBe('ok')
})

it('answers also when the storage is full', async () => {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  expect((await forum()).data.data).toEqual({ answer: 1 })
})

// The text is looked for in `data.info`, then `data`, then `info`. A `msg` that isn't empty
// outranks the code, so "fail" with code 200 is a refusal.
it.each([
  ['a text', refusal('手机号格式错误'), '手机号格式错误'],
  ['a record', refusal({ info: '您已经签到', need_login: 0 }), '您已经签到'],
  ['a text beside it', refusal([], { info: '没有访问权限' }), '没有访问权限'],
  ['no text', refusal(''), '网络繁忙'],
  ['a refused payment', Response.json({ code: 200, msg: 'fail', data: { info: '余额不足' } }), '余额不足'],
  ['a server that fails', new Response('{}', { status: 502 }), '网络繁忙'],
  ['a page of somebody else', new Response('<h1>Wi-Fi login</h1>'), '网络繁忙'],
])('rejects an operation with the text to show: %s', async (_, response, text) => {
  server.mockResolvedValue(response)
  const reason = await http
    .post('agapi/user/sign')
    .then(dataOf((data) => data))
    .catch((reason: unknown) => reason)
  expect(failureText(reason)).toBe(text)
})

// The null entry yields no row, so readers of rows get records only.
it.each([
  ['the content itself', [{ id: 1 }, null], undefined],
  ['its list', { list: [{ id: 1 }], count: 9 }, 9],
  ['its data', { data: [{ id: 1 }] }, undefined],
])('finds rows in %s, and their total only if it came', async (_, data, total) => {
  server.mockResolvedValue(ok(data))
  expect(await http.get('agapi/com/myCircles').then(pageOf(({ id }) => id))).toEqual({ rows: [1], total })
})

it('tells what to say after something was done', async () => {
  server.mockResolvedValue(ok({ info: '关注成功' }))
  expect(await http.post('/agapi/user/follow', { uid: 3 }).then(infoOf)).toBe('关注成功')
})

it('forgets a value after its lifetime, and reads what was stored without one', () => {
  requestCache.put('signnum', 4, 60)
  expect(requestCache.get('signnum')).toBe(4)
  // A value expires at the very millisecond its lifetime ends.
  vi.advanceTimersByTime(60_000)
  expect(requestCache.get('signnum')).toBe('')
  // `logIn` wrote this straight to storage, without an expiry entry, so it never runs out.
  expect(requestCache.get('userInfo')).toEqual({ uid: 1 })
})
