/*
 * Runs uploadInParts on a ten-byte file against a mocked api module whose functions play the
 * back-end: they record the parts, fail on demand and know one earlier upload. The fingerprint,
 * the stored resume point and the network state are real. That is why localStorage is emptied
 * before each test, and why a test that goes offline must come back online.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { networkStatus, setNetworkStatus } from '@/kit/network'
import { completeUpload, GRANT_EXPIRED, sendPart, startUpload } from './api'
import type { UploadClient } from './clients'
import { uploadInParts } from './uploadInParts'

vi.mock('./api')

const file = () => new File(['0123456789'], `agr-${Math.random()}.mp4`)
const sentParts = () => vi.mocked(sendPart).mock.calls.map(([, { index }]) => index)

function newClient(parallelParts: number): UploadClient {
  let grants = 0
  const authorise = vi.fn(async () => ({ address: `grant ${++grants}`, headers: {} }))
  // Ten bytes in parts of 3 make four parts of 3, 3, 3 and 1 bytes.
  return { authorise, partBytes: 3, parallelParts, retries: 1, retryDelayMs: 0, resumes: true }
}

beforeEach(() => {
  localStorage.clear()
  vi.resetAllMocks()
  vi.mocked(startUpload).mockImplementation(async (_, { resume }) => ({
    uploadId: 'u1',
    received: resume === 'u1' ? [0, 1] : [],
  }))
  vi.mocked(completeUpload).mockResolvedValue({ fileId: 'f1', videoUrl: '', coverUrl: '' })
})

it('stops at a part that keeps failing, and goes on from there when the same video is picked again', async () => {
  vi.mocked(sendPart).mockImplementation(async (_, { index }) => {
    if (index === 2) throw { code: 503 }
  })
  await expect(uploadInParts(newClient(1), file(), () => {})).rejects.toEqual({ code: 503 })
  // Part 2 goes twice because the client allows one retry. Its failure empties the queue, so part
  // 3 is never sent.
  expect(sentParts()).toEqual([0, 1, 2, 2])
  expect(completeUpload).not.toHaveBeenCalled()

  vi.mocked(sendPart).mockReset()
  const progress: number[] = []
  await uploadInParts(newClient(1), file(), (fraction) => progress.push(fraction))
  expect(sentParts()).toEqual([2, 3])
  // Parts 0 and 1 hold 6 of the 10 bytes, hence the start at 0.6. Part 2 adds 3 bytes and part 3
  // the last one.
  expect(progress).toEqual([0.6, 0.9, 1])
})

it('renews an expired grant once for all parts that are under way', async () => {
  vi.mocked(sendPart).mockImplementation(async ({ address }) => {
    if (address === 'grant 1') throw { code: GRANT_EXPIRED }
  })
  const client = newClient(4)
  await expect(uploadInParts(client, file(), () => {})).resolves.toMatchObject({ fileId: 'f1' })
  // One call at the start and one renewal: the first part to fail replaces the grant, and the
  // other three find it replaced and wait for the same one.
  expect(client.authorise).toHaveBeenCalledTimes(2)
})

it.each(['permission', 'parts'])(
  'waits without a network for the %s, and goes on when it is back',
  async (step) => {
    const goThrough = async () => {
      if (networkStatus().isConnected) return
      // The timer fires after the failure has been handled and the upload listens for the network.
      // Set at once, the phone would count as online, and with no retries the upload would fail.
      setTimeout(() => setNetworkStatus({ isConnected: true, networkType: '4g' }))
      throw { code: -1, isUnanswered: true }
    }
    const client = { ...newClient(1), retries: 0 }
    if (step === 'parts') vi.mocked(sendPart).mockImplementation(goThrough)
    else client.authorise = () => goThrough().then(() => ({ address: '', headers: {} }))
    setNetworkStatus({ isConnected: false, networkType: 'none' })
    await expect(uploadInParts(client, file(), () => {})).resolves.toMatchObject({ fileId: 'f1' })
  },
)

it('ends at once when the back-end refuses the permission', async () => {
  const client = newClient(1)
  vi.mocked(client.authorise).mockRejectedValue({ code: 400 })
  await expect(uploadInParts(client, file(), () => {})).rejects.toEqual({ code: 400 })
  expect(client.authorise).toHaveBeenCalledOnce()
})
