/*
 * Runs the composable against a stubbed `http`, so the real paging and parsing take part. The GET
 * stub keeps one list empty, while the POST stub hands out the joined boards page by page.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { effectScope } from 'vue'
import { bus } from '@/kit/bus'
import { setNetworkStatus } from '@/kit/network'
import { http } from '@/community/core/http'
import { useMyCircles } from './useMyCircles'

vi.mock('@/kit/feedback')

const answer = (data: unknown) => ({
  statusCode: 200,
  header: {},
  config: { url: '' },
  data: { code: 200, msg: 'ok', data },
})
const boards = (first: number, count: number) =>
  Array.from({ length: count }, (_, place) => ({ id: first + place }))

function start() {
  const scope = effectScope()
  // Stops the watchers that load further pages, which would otherwise outlive their test.
  onTestFinished(() => scope.stop())
  return scope.run(useMyCircles) ?? expect.fail()
}

it('loads every joined board, though one was deleted and the first page came only once the network was back', async () => {
  vi.spyOn(http, 'get').mockResolvedValue(answer([]))
  const post = vi.spyOn(http, 'post').mockRejectedValueOnce({ code: 0, message: '网络繁忙' })
  // The null leaves eight boards of nine entries, and must not end the list early: 8 + 3 make the
  // eleven expected below.
  post.mockResolvedValueOnce(answer({ list: [null, ...boards(1, 8)] }))
  post.mockResolvedValueOnce(answer({ list: boards(9, 3) }))
  const { joined, init } = start()

  await init()
  expect(joined.failure).toBe('网络繁忙')
  setNetworkStatus({ isConnected: true, networkType: 'wifi' })
  await vi.waitFor(() => expect(joined.status).toBe('end'))
  expect(joined.rows).toHaveLength(11)
})

it('keeps every board in its place while the lists load anew after a change', async () => {
  vi.spyOn(http, 'get').mockResolvedValue(answer([]))
  // Once the three queued pages are used up, a request stays pending for good, which freezes the
  // second load halfway.
  const post = vi.spyOn(http, 'post').mockReturnValue(new Promise(() => {}))
  for (const page of [boards(1, 9), boards(10, 2), boards(1, 9)])
    post.mockResolvedValueOnce(answer({ list: page }))
  const { joined, init } = start()

  await init()
  await vi.waitFor(() => expect(joined.rows).toHaveLength(11))
  // Resets the count but keeps the third queued page. That page answers the update's first
  // request, and the second one hangs, so the rows are checked in the middle of the update.
  post.mockClear()
  bus.emit('membershipChanged', '10', false)
  await vi.waitFor(() => expect(post).toHaveBeenCalledTimes(2))
  expect(joined.rows).toHaveLength(11)
})
