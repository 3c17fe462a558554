/*
 * Drives `quickTap` against hand-made back-ends and checks what was sent, what the page shows and
 * how often a failure is reported. The first four tests share `scene`, whose requests stay open
 * until the test answers or refuses them, so taps can be placed before or after a response. The
 * later ones script `send` and `read` to lose answers, toggle blindly or lag behind. Queues and
 * unconfirmed keys outlive a call, so each scene or case has its own key.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { showUser } from '@/kit/login'
import { showFailure } from './showFailure'
import { quickTap } from './quickTap'

vi.mock('./showFailure', () => ({ showFailure: vi.fn() }))

let posts = 0

/** A post that can be liked, and a back-end that answers when it is told to. */
function scene() {
  const key = `like:${++posts}`
  const post = { isLiked: false, likes: 5 }
  const requests: { isOn: boolean; answer: (likes: number) => void; refuse: (reason: unknown) => void }[] = []
  const tap = () =>
    quickTap({
      key,
      isOn: post.isLiked,
      show(isOn) {
        post.isLiked = isOn
        post.likes = isOn ? 6 : 5
      },
      send: (isOn) =>
        new Promise<number>((answer, refuse) => {
          requests.push({ isOn, answer, refuse })
        }),
    })
  return { post, requests, tap }
}

beforeEach(() => {
  vi.mocked(showFailure).mockReset()
})

it('shows every tap at once, and sends one request at a time until the last wish is met', async () => {
  const { post, requests, tap } = scene()
  const first = tap()
  // The wishes go true, false, true, false while the first request is open: a later tap only
  // changes the queue's target and resolves at once.
  void tap()
  void tap()
  await tap()
  expect(post).toEqual({ isLiked: false, likes: 5 })
  expect(requests.map(({ isOn }) => isOn)).toEqual([true])

  requests[0]?.answer(6)
  await vi.waitFor(() => expect(requests.map(({ isOn }) => isOn)).toEqual([true, false]))
  requests[1]?.answer(5)
  expect(await first).toBe(5)
  expect(post).toEqual({ isLiked: false, likes: 5 })
})

it('sends nothing more when the last wish is what was sent', async () => {
  const { requests, tap } = scene()
  const first = tap()
  void tap()
  void tap()
  requests[0]?.answer(6)
  expect(await first).toBe(6)
  expect(requests).toHaveLength(1)
})

it.each([
  ['a refused like', 1],
  ['one that was taken back meanwhile', 2],
])('goes back to what the back-end has, once: %s', async (_, taps) => {
  const { post, requests, tap } = scene()
  const first = tap()
  // With two taps, the target is false again, as is the confirmed state: nothing needs to be taken
  // back, but the failure is still shown.
  if (taps === 2) void tap()
  requests[0]?.refuse('今日点赞已达上限')
  expect(await first).toBeUndefined()
  expect(post).toEqual({ isLiked: false, likes: 5 })
  expect(showFailure).toHaveBeenCalledExactlyOnceWith('今日点赞已达上限')

  // The failure removed the queue, so this tap starts a new one and sends at once.
  void tap()
  expect(requests).toHaveLength(2)
})

it('ends with the login in which it began', async () => {
  showUser('7')
  const { post, requests, tap } = scene()
  const first = tap()
  void tap()
  showUser('')
  showUser('8')
  post.isLiked = false
  const other = tap()
  // The old queue stops without sending user 7's second wish, and leaves alone the queue that user
  // 8 has under the same key.
  requests[0]?.answer(6)
  expect(await first).toBeUndefined()
  expect(post.isLiked).toBe(true)
  requests[1]?.answer(7)
  expect(await other).toBe(7)
  expect(requests.map(({ isOn }) => isOn)).toEqual([true, true])
})

const lost = { code: -1, message: '网络繁忙', isUnanswered: true }

it.each([true, false])('shows what is true after a lost response, which is %s', async (isLiked) => {
  let isShown = false
  await quickTap({
    key: `lost:${isLiked}`,
    isOn: false,
    show: (isOn) => (isShown = isOn),
    send: () => Promise.reject(lost),
    read: async () => isLiked,
    fits: () => true,
  })
  expect(isShown).toBe(isLiked)
  expect(showFailure).toHaveBeenCalledTimes(isLiked ? 0 : 1)
})

it('asks what a toggle has done whose response was lost, before it sends another one', async () => {
  let isLiked = false
  let isShown = false
  const read = vi.fn(async () => isLiked)
  const toggle = vi.fn(async () => void (isLiked = !isLiked))
  const tap = () =>
    quickTap({
      key: 'toggle',
      isOn: isShown,
      show: (isOn) => (isShown = isOn),
      send: toggle,
      read,
    })
  toggle.mockImplementationOnce(async () => {
    isLiked = true
    throw lost
  })

  // The read before sending says false and the one after the lost answer fails, so the key stays
  // unconfirmed.
  read.mockResolvedValueOnce(false).mockRejectedValueOnce(lost)
  await tap()
  expect(isShown).toBe(false)
  // While the state can't be read, nothing is sent: another toggle would undo the like.
  read.mockRejectedValueOnce(lost)
  await tap()
  expect([isShown, isLiked]).toEqual([false, true])
  // Now the read says true, which is what was tapped, so no toggle is sent.
  await tap()
  expect([isShown, isLiked]).toEqual([true, true])
  await tap()
  expect([isShown, isLiked]).toEqual([false, false])
})

it.each([
  ['asks first', undefined],
  ['asks when the response is not as expected', (likes: number) => likes === 6],
])('ends with what was tapped, also where the page was behind: %s', async (_, fits) => {
  // Liked on another device: the page still offers the like.
  let isLiked = true
  const send = vi.fn(async () => ((isLiked = !isLiked) ? 6 : 5))
  const show = vi.fn()
  await quickTap({ key: `old:${!fits}`, isOn: false, show, send, read: async () => isLiked, fits })
  expect(isLiked).toBe(true)
  expect(show).toHaveBeenLastCalledWith(true)
  // With `fits`, the first toggle unlikes and answers 5, the read confirms false, and the second
  // toggle answers 6.
  expect(send).toHaveBeenCalledTimes(fits ? 2 : 0)
})

it('corrects a toggle once only, whatever the back-end says', async () => {
  const send = vi.fn(async () => {
    // Breaks an endless loop of corrections, so that the test would fail instead of hang.
    if (send.mock.calls.length > 5) throw new Error('endless')
  })
  await quickTap({
    key: 'lagging',
    isOn: false,
    show: () => {},
    send,
    read: async () => false,
    fits: () => false,
  })
  expect(send).toHaveBeenCalledTimes(2)
})
