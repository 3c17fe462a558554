/*
 * Checks when `openUserCard` opens a card, stays silent or reports a failure. Each test sets the
 * current page and the outcome of the request through mocks, then looks at the calls to `open` and
 * `showFailure`.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { delay } from '@/kit/delay'
import { Cancelled } from '@/kit/failure'
import { getCurrentPages, whileHere } from '@/kit/pages'
import { getUserCardInfo } from '@/community/api/members'
import { Refused } from '@/community/core/http'
import { open } from '@/community/core/routes'
import { showFailure } from '../failure'
import { openUserCard } from './userCard'

vi.mock('@/kit/pages')
vi.mock('@/community/api/members')
vi.mock('../failure')
vi.mock('../viewer', () => ({ viewerId: () => '1' }))

const post = { route: 'packageA/post-page/post-page', options: {} }
const closed = new Refused({
  statusCode: 200,
  data: { code: 400, msg: 'error', data: '' },
  header: {},
  config: { url: '' },
})
const offline = { code: 0, message: '网络异常' }

beforeEach(() => {
  vi.clearAllMocks()
  vi.mocked(getCurrentPages).mockReturnValue([post])
  // Passes requests straight through by default; single tests replace this to simulate a page that
  // was left or a slow answer.
  vi.mocked(whileHere).mockImplementation((request) => request)
})

it.each([
  ['a closed card', closed, []],
  ['a lost network', offline, [[offline]]],
])('opens nothing after %s', async (_, reason, told) => {
  vi.mocked(getUserCardInfo).mockRejectedValue(reason)
  await openUserCard(7)
  expect(open).not.toHaveBeenCalled()
  expect(vi.mocked(showFailure).mock.calls).toEqual(told)
})

it('opens a card over the page where it was asked for only', async () => {
  // `clearAllMocks` forgets calls but keeps implementations, so the rejection set by the cases
  // above would otherwise still apply.
  vi.mocked(getUserCardInfo).mockReset()
  await openUserCard(7)
  expect(open).toHaveBeenCalledExactlyOnceWith('/packageA/ucard/ucard', { query: { id: 7 } })

  vi.mocked(whileHere).mockRejectedValue(new Cancelled())
  await openUserCard(8)
  expect(open).toHaveBeenCalledOnce()
})

// A card page without an id counts as the viewer's own, here '1', so the first case skips 1 and
// opens 7. With id '7' it is the other way round.
it.each([
  [{}, [7]],
  [{ id: '7' }, [1]],
])('opens any card but the one that is open: %j', async (options, opened) => {
  vi.mocked(getCurrentPages).mockReturnValue([{ route: 'packageA/ucard/ucard', options }])
  await openUserCard(1)
  await openUserCard(7)
  expect(vi.mocked(open).mock.calls.map(([, query]) => query)).toEqual(
    opened.map((id) => ({ query: { id } })),
  )
})

it('opens the card that was tapped last, though the one before has no answer yet', async () => {
  vi.mocked(getUserCardInfo).mockReset()
  // Makes the three calls overlap. The second 7 equals the pending wish, in uid and page, and
  // sends no request, which leaves two. The 8 then replaces that wish, so the answer for 7 opens
  // nothing.
  vi.mocked(whileHere).mockImplementation((request) => delay(1).then(() => request))
  await Promise.all([7, 7, 8].map((uid) => openUserCard(uid)))
  expect(getUserCardInfo).toHaveBeenCalledTimes(2)
  expect(open).toHaveBeenCalledExactlyOnceWith('/packageA/ucard/ucard', { query: { id: 8 } })
})
