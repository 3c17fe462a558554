/*
 * Runs the banner's store against mocked endpoints to check which messages it picks, when it asks
 * for the member's choice and when a message goes away. A test sets what the endpoints answer,
 * awaits `load`, then reads `nowMessage` and closes messages one by one. Two kinds of state
 * matter: the Pinia stores, which last for one start of the app, and the ids of shown messages in
 * web storage, which outlast them.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { webStorage } from '@/kit/storage'
import { coverApp } from '@/kit/system'
import { getUserPopup } from '@/community/api/members'
import { getInitConfig } from '@/community/api/site'
import { getMessageList, setReadOne } from '@/community/api/unreadMessages'
import { routerTo } from '@/community/core/navigation'
import { useInit } from '@/community/store'
import { useMessageBanner } from './messageBanner'

vi.mock('@/community/api/members')
vi.mock('@/community/api/site')
vi.mock('@/community/api/unreadMessages')
vi.mock('@/community/core/navigation')

// A new Pinia alone would not separate the tests, since the ids of shown messages lie in storage:
// a message "1" shown in one test would be filtered out in the next.
beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  // As a guest gets it.
  useInit().setInitConfig({ user_popup: 1, popup_all_set: 1 })
})

// A "thread" message opens its own page with the `thread_id` as `id`. An "invite" ends at the
// address that `toMessageDetail` hands to `messageRouteHandler`.
it.each([
  ['thread', { url: '/packageA/post-page/post-page', query: { id: '7' } }],
  ['invite', { url: '/user/message/sys-news' }],
])('opens a message of the kind "%s"', async (route, page) => {
  vi.mocked(getUserPopup).mockResolvedValue(true)
  const message = { id: '1', title: '新消息', content: '', route, thread_id: '7', link_id: '' }
  vi.mocked(getMessageList).mockResolvedValue([message])
  vi.mocked(setReadOne).mockResolvedValue('')
  const banner = useMessageBanner()
  await banner.load()
  banner.toMessageDetail()
  expect(routerTo).toHaveBeenLastCalledWith(page)
  expect(setReadOne).toHaveBeenLastCalledWith('1')
})

// The first `load` finds a configuration fetched with the token "stored", which already holds this
// member's choice. The token "next" makes the same configuration one of an earlier login, so the
// second `load` has to ask.
it('asks for the member’s choice only if the configuration came before this login', async () => {
  vi.mocked(getMessageList).mockResolvedValue([])
  vi.mocked(getUserPopup).mockClear().mockResolvedValue(true)
  vi.mocked(getInitConfig).mockResolvedValue({ user_popup: 1, popup_all_set: 1 })
  webStorage.set('token', 'stored')
  await useInit().updateInitConfig()
  await useMessageBanner().load()
  expect(getUserPopup).not.toHaveBeenCalled()
  webStorage.set('token', 'next')
  await useMessageBanner().load()
  expect(getUserPopup).toHaveBeenCalled()
})

// The configuration starts with `user_popup: 1`. The answer `false` replaces it, and `load`
// returns before it requests any messages.
it('leaves a member alone who has switched the banner off, and shows the switch so', async () => {
  vi.mocked(getUserPopup).mockResolvedValue(false)
  vi.mocked(getMessageList).mockClear()
  await useMessageBanner().load()
  expect(getMessageList).not.toHaveBeenCalled()
  expect(useInit().config.user_popup).toBe(false)
})

it('leaves the switch as the member has set it before the slow answer comes', async () => {
  vi.mocked(getUserPopup).mockResolvedValue(true)
  vi.mocked(getMessageList).mockClear()
  // Not awaited: `load` runs up to its request for the choice and has by then remembered
  // `user_popup` as 1. The switch below changes it to `false`, so the late answer `true` finds
  // another value than 1 and is dropped.
  const load = useMessageBanner().load()
  useInit().setUserPopup(false)
  await load
  expect(useInit().config.user_popup).toBe(false)
  expect(getMessageList).not.toHaveBeenCalled()
})

it('shows a message once, although the back-end sends it again until it is read', async () => {
  vi.mocked(getUserPopup).mockResolvedValue(true)
  const message = { title: '订单已发货', content: '', route: '', thread_id: '', link_id: '' }
  // Acts as a new start of the app: the stores are fresh, while local storage keeps the ids from
  // the start before.
  const start = async () => {
    setActivePinia(createPinia())
    useInit().setInitConfig({ user_popup: 1, popup_all_set: 1 })
    const banner = useMessageBanner()
    await banner.load()
    return banner
  }
  vi.mocked(getMessageList).mockResolvedValue([{ ...message, id: '8' }])
  const banner = await start()
  expect(banner.nowMessage?.id).toBe('8')
  banner.closeMessage()
  // Closing stored the id 8, so only 9 is left of these two. After 9 is closed the index is 1 in a
  // list of one, and `nowMessage` is undefined.
  vi.mocked(getMessageList).mockResolvedValue([
    { ...message, id: '9' },
    { ...message, id: '8' },
  ])
  const next = await start()
  expect(next.nowMessage?.id).toBe('9')
  next.closeMessage()
  expect(next.nowMessage).toBeUndefined()
})

// The first `load` keeps 60, 59 and 58 and stores the other 57 ids as shown at once. Closing adds
// the three, so the second `load` finds all 60 ids stored and shows nothing.
it('shows only the newest messages of many, and the others at no later start either', async () => {
  vi.mocked(getUserPopup).mockResolvedValue(true)
  const message = { title: '新消息', content: '', route: '', thread_id: '', link_id: '' }
  // Newest first, from "60" down to "1": `load` takes the first three as they come and doesn't
  // sort.
  const ids = Array.from({ length: 60 }, (_, place) => String(60 - place))
  vi.mocked(getMessageList).mockResolvedValue(ids.map((id) => ({ ...message, id })))
  const banner = useMessageBanner()
  const shown: string[] = []
  for (let start = 1; start <= 2; start++) {
    await banner.load()
    for (; banner.nowMessage; banner.closeMessage()) shown.push(banner.nowMessage.id)
  }
  expect(shown).toEqual(['60', '59', '58'])
})

it('keeps a message while the phone shows another of its pages', async () => {
  vi.useFakeTimers()
  vi.mocked(getUserPopup).mockResolvedValue(true)
  const message = { id: '1', title: '新消息', content: '', route: 'thread', thread_id: '7', link_id: '' }
  vi.mocked(getMessageList).mockResolvedValue([message])
  const banner = useMessageBanner()
  // Covered before the message arrives, so the watcher sees `false` and starts no timer, however
  // long the clock runs.
  const uncover = coverApp()
  await banner.load()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(banner.nowMessage).toEqual(message)

  uncover()
  // The watcher reacts to the uncovering in a microtask and only then sets its timer of 8000 ms.
  // The asynchronous form lets that happen before the clock moves.
  await vi.advanceTimersByTimeAsync(8000)
  expect(banner.nowMessage).toBeUndefined()
  vi.useRealTimers()
})
