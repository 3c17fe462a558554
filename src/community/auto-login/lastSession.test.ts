/*
 * Checks when posts requested early, with the stored session, may serve the member who then logs
 * in. `askWithLastSession` sends the early requests, the login takes or drops their answers, and a
 * normal request for posts follows. The server is a fake `fetch`, and the tokens it received show
 * whether the posts were requested again.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { webStorage } from '@/kit/storage'
import { getChannelDataList } from '@/community/api/home'
import { readCommunityUser } from '@/community/api/records/session'
import { useSession } from '@/community/store'
import { askWithLastSession, takeAnswers } from './lastSession'

const MEMBER = 7
let hasEnded = false

/**
 * Keyed by the last part of the path; other paths get an empty success. They are functions so that
 * `hasEnded` counts as it is at the request.
 */
const answers: Record<string, () => object> = {
  getUserInfo: () =>
    hasEnded
      ? { code: 400, msg: 'error', data: { need_login: 1 } }
      : { code: 200, msg: 'ok', data: { uid: MEMBER } },
  pageIndex: () => ({ code: 200, msg: 'ok', data: { channel_list: [{ id: '2' }] } }),
}
const server = vi.fn<typeof fetch>(async (url) => {
  const path = new URL(String(url)).pathname.split('/').at(-1) ?? ''
  return Response.json(answers[path]?.() ?? { code: 200, msg: 'ok', data: {} })
})

/** The session of each request for posts. */
const askers = () =>
  server.mock.calls
    .filter(([url]) => String(url).includes('getChannelDataList'))
    .map(([, init]) => new Headers(init?.headers).get('access-token'))

beforeEach(() => {
  setActivePinia(createPinia())
  vi.stubGlobal('fetch', server)
  server.mockClear()
  hasEnded = false
  localStorage.clear()
  webStorage.set('token', 'old')
  webStorage.set('userInfo', { uid: MEMBER })
})

// Only "old" means that the early answer was used. A following "new" means that it was dropped and
// the posts were requested again with the new login.
it.each([
  { name: 'the same member comes', asked: ['old'] },
  { name: 'another member comes', uid: 8, asked: ['old', 'new'] },
  { name: 'the last session had ended', ended: true, asked: ['old', 'new'] },
  { name: 'the login is faster', isFast: true, asked: ['old', 'new'] },
])('asks for the posts with $asked when $name', async ({ uid = MEMBER, ended = false, isFast, asked }) => {
  hasEnded = ended
  const answered = askWithLastSession()
  // Without this wait, the login comes while the early requests are still under way, and their
  // answers are not used.
  if (!isFast) await answered
  const user = readCommunityUser({ uid })
  useSession().loginAction({ user, token: 'new', token_time: '', successCallback: () => void takeAnswers() })
  // Asks for channel 2, the one that `pageIndex` lists, so that an early answer can fit.
  await getChannelDataList({ channel_id: '2', page: 1 })
  await answered
  expect(askers()).toEqual(asked)
})
