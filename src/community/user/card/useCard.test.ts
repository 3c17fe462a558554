/*
 * Runs `useCard` outside a component, with the page and the requests mocked, and checks how a card
 * and its posts keep up with events, failures and repeated visits. The tests follow one pattern:
 * set the answers, call `useCard`, flush the promises, then change the answers and emit an event
 * or call it again. What an earlier visit loaded is kept between calls, so the later tests each
 * take a member id of their own.
 */
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { getUserCardInfo } from '@/community/api/members'
import { getMyPostList } from '@/community/api/posts'
import { getUserOtherInfo } from '@/community/api/profile'
import { readUserCard } from '@/community/api/records/member'
import { readPost } from '@/community/api/records/post'
import { useCard } from './useCard'

/**
 * Hoisted because `vi.mock` is moved above the imports and its factory needs this object. The
 * tests share and change it: `isVisible` stays false from the second test until the fourth sets it
 * back.
 */
const page = vi.hoisted(() => ({ query: { id: '1' }, isVisible: true }))
// The rest of the module stays real. `onLoad` runs its callback at once, `onShow` never does, and
// the timer never fires, so reloads here come from events and direct calls.
vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => page,
  usePageTimer: () => ({ after: () => () => {} }),
  onLoad: (run: () => void) => run(),
  onShow() {},
}))
vi.mock('@/community/api/members')
vi.mock('@/community/api/posts')
vi.mock('@/community/api/profile')
vi.mock('@/community/core/launched', () => ({ onLaunched: Promise.resolve() }))
vi.mock('@/community/ui/share/pageShare')

it('counts a new follow and a deleted post without taking away the posts that the reader has loaded', async () => {
  const cardWith = (follow: number, forum_count = 30) =>
    readUserCard({ is_me: 1, forum_count, user: { uid: 1, follow } })
  setActivePinia(createPinia())
  vi.mocked(getUserCardInfo).mockResolvedValue(cardWith(3))
  // Page 1 has the ids 10 to 19 and page 2 has 20 to 29, so the two pages don't overlap.
  vi.mocked(getMyPostList).mockImplementation(async ({ page = 1 }) => ({
    rows: Array.from({ length: 10 }, (_, index) => readPost({ id: page * 10 + index })),
    total: 30,
  }))
  const { card, posts } = useCard()
  await flushPromises()
  const all = posts.lists.get('all')
  await all?.loadMore()

  vi.mocked(getUserCardInfo).mockResolvedValue(cardWith(4))
  bus.emit('followChanged', '7', true)
  await flushPromises()
  expect(card.data?.user.follow).toBe(4)
  // Two pages of ten. A list that had started over would be back at its first ten.
  expect(all?.rows).toHaveLength(20)

  vi.mocked(getUserCardInfo).mockResolvedValue(cardWith(4, 29))
  // The id 11 is on the first page, so the removal hits a row that is loaded.
  bus.emit('postRemoved', '11')
  await flushPromises()
  expect(card.data?.forum_count).toBe(29)
  expect(all?.rows).toHaveLength(20)
})

it('has what was saved in an editor before the reader comes back from it', async () => {
  const cardWith = (signature: string) => readUserCard({ is_me: 1, user: { uid: 1, signature } })
  // The card lies hidden below the editor, and has to reload all the same.
  page.isVisible = false
  vi.mocked(getUserCardInfo).mockResolvedValue(cardWith('old'))
  const { card } = useCard()
  await flushPromises()
  vi.mocked(getUserCardInfo).mockResolvedValue(cardWith('new'))
  bus.emit('initUserInfo')
  await flushPromises()
  expect(card.data?.user.signature).toBe('new')
})

it('takes a name over that the member has changed in the phone app', async () => {
  vi.mocked(getUserCardInfo).mockResolvedValue(readUserCard({ is_me: 1, user: { uid: 1, nickname: 'old' } }))
  const { card } = useCard()
  await flushPromises()
  // Nothing is flushed after this, so the name must come from the event itself. The request would
  // still answer "old".
  bus.emit('authorChanged', '1', { nickname: 'new' })
  expect(card.data?.user.nickname).toBe('new')
})

it('loads the posts too when a card that failed together with them is tried again', async () => {
  page.isVisible = true
  page.query = { id: '5' }
  vi.mocked(getUserCardInfo).mockRejectedValueOnce(new Error('busy'))
  vi.mocked(getMyPostList).mockRejectedValueOnce(new Error('busy'))
  const { card, posts } = useCard()
  await flushPromises()
  vi.mocked(getUserCardInfo).mockResolvedValue(readUserCard({ user: { uid: 5 } }))
  vi.mocked(getMyPostList).mockResolvedValue({ rows: [readPost({ id: 1 })], total: 1 })
  // Only the card is asked for again here. The posts have to follow by themselves, since they
  // failed with it.
  await card.reload()
  await flushPromises()
  expect(posts.lists.get('all')?.rows).toHaveLength(1)
})

it('shows no post that was deleted since the card was last open', async () => {
  page.query = { id: '6' }
  vi.mocked(getUserCardInfo).mockResolvedValue(readUserCard({ user: { uid: 6 } }))
  vi.mocked(getMyPostList).mockResolvedValue({ rows: [readPost({ id: 1 }), readPost({ id: 2 })], total: 2 })
  useCard()
  await flushPromises()

  bus.emit('postRemoved', '1')
  // This never settles, so the second visit can only show what was kept from the first, and the
  // removed post has to be gone from that.
  vi.mocked(getMyPostList).mockReturnValue(new Promise(() => {}))
  const { posts } = useCard()
  await flushPromises()
  expect(posts.lists.get('all')?.rows.map(({ id }) => id)).not.toContain('1')
})

it('keeps the posts of an earlier visit when they fail to load again', async () => {
  page.query = { id: '7' }
  vi.mocked(getUserCardInfo).mockResolvedValue(readUserCard({ user: { uid: 7 } }))
  vi.mocked(getMyPostList).mockResolvedValue({ rows: [readPost({ id: 1 })], total: 1 })
  useCard()
  await flushPromises()

  vi.mocked(getMyPostList).mockRejectedValue(new Error('busy'))
  const { posts } = useCard()
  await flushPromises()
  // The kept row and the failure stand side by side: the error doesn't empty the list.
  expect(posts.lists.get('all')).toMatchObject({ rows: [{ id: '1' }], failure: 'busy' })
})

it('opens with the profile of somebody who had no posts, and with their posts once there are some', async () => {
  page.query = { id: '8' }
  vi.mocked(getUserCardInfo).mockResolvedValue(readUserCard({ user: { uid: 8 } }))
  vi.mocked(getMyPostList).mockResolvedValue({ rows: [] })
  // Their school isn't waited for.
  vi.mocked(getUserOtherInfo).mockReturnValueOnce(new Promise(() => {}))
  useCard()
  await flushPromises()

  // Holds the second answer back until the test calls it, so that the tab can be checked before
  // and after.
  let answer = (): void => {}
  vi.mocked(getMyPostList).mockReturnValue(
    new Promise((resolve) => (answer = () => resolve({ rows: [readPost({ id: 1 })] }))),
  )
  const { posts } = useCard()
  await flushPromises()
  // The earlier visit found no posts, so the card opens on the profile while the new request is
  // pending.
  expect(posts.tabs.value[posts.current.value]?.type).toBe('about')

  answer()
  await flushPromises()
  // The tab moves to the posts by itself once the answer has a row.
  expect(posts.tabs.value[posts.current.value]?.type).toBe('all')
})
