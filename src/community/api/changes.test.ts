/*
 * Checks how news of a change travels: from `announce` to the request cache and the bus, and over
 * a `BroadcastChannel` to documents of the same session. `fetch` is stubbed, so counted calls show
 * what was really asked anew. Bus listeners stay on after their test, so each test uses its own
 * spy.
 */
import { expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { webStorage } from '@/kit/storage'
import { coverApp } from '@/kit/system'
import { http } from '@/community/core/http'
import { announce } from './changes'
import { renewActivity } from './event'
import { deletePostApi } from './posts'

const server = vi.fn(async () =>
  Response.json({ code: 200, msg: 'ok', data: { forum: { id: 7 }, top: { id: 31 } } }),
)
const board = (uni: number) => http.request({ url: 'forumIndex', cache: { cacheTime: 3600, uni } })
const posts = () => http.request({ url: 'forumPostList', list: 'forumPostList7' })

// The number is how many of the two requests go out again. The stubbed reply holds ids 7 and 31,
// so '31' renews board and list (2), while '32' renews just the list (1).
it.each<[string, () => void, number]>([
  ['a post that they hold', () => announce('postChanged', '31', { is_support: true }), 2],
  ['another post', () => announce('postRemoved', '32'), 1],
  ['any board', () => announce('refreshlist'), 2],
])('asks anew for lists, and for cached records that show %s', async (_, change, requests) => {
  localStorage.clear()
  vi.stubGlobal('fetch', server)
  await Promise.all([board(7), posts()])
  change()
  // Forgets the calls that filled the cache, so that only those after the change count.
  server.mockClear()
  await Promise.all([board(7), posts()])
  expect(server).toHaveBeenCalledTimes(requests)
})

it('tells the other documents of the same session', async () => {
  const heard = vi.fn()
  bus.on('followChanged', heard)
  const other = new BroadcastChannel(`changes:${http.baseUrl}`)
  // The foreign session goes first: messages arrive in order, so once 'same' is heard, the other
  // has already been dropped.
  for (const session of ['somebody else', '']) {
    other.postMessage({ session, name: 'followChanged', values: [session || 'same', true] })
  }
  await vi.waitFor(() => expect(heard).toHaveBeenCalled())
  expect(heard.mock.calls).toEqual([['same', true]])

  // Listens before `announce`, as a channel doesn't keep messages for late listeners.
  const told = new Promise((resolve) => (other.onmessage = ({ data }) => resolve(data)))
  webStorage.remove('token')
  announce('followChanged', '3', false)
  expect(await told).toEqual({ session: '', name: 'followChanged', values: ['3', false] })
  other.close()
})

it("tells of a changed activity also when it can't be read", async () => {
  const heard = vi.fn()
  bus.on('activityChanged', heard)
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  await renewActivity(32)
  expect(heard).toHaveBeenCalledExactlyOnceWith('32', {})
})

it('asks for a post when this document next shows, if another one closed while it deleted that', async () => {
  const removed = vi.fn()
  bus.on('postRemoved', removed)
  // The deletion never settles, so its outcome stays unknown; any other request finds no post.
  const ask = vi.fn(async (url: string) =>
    url.includes('deletePost') ? new Promise(() => {}) : Response.json({ code: 200, msg: 'ok', data: null }),
  )
  vi.stubGlobal('fetch', ask)
  void deletePostApi({ id: 31 })
  const uncover = coverApp()
  dispatchEvent(new Event('pagehide'))
  await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(1))
  uncover()
  await vi.waitFor(() => expect(removed).toHaveBeenCalledExactlyOnceWith('31'))
})
