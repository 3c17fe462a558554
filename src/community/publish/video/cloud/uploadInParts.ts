import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { asRecord, asText } from '@/kit/data'
import { delay } from '@/kit/delay'
import { isUnanswered } from '@/kit/failure'
import { networkStatus, onNetworkChange } from '@/kit/network'
import { webStorage } from '@/kit/storage'
import { type CloudVideo, completeUpload, type Grant, GRANT_EXPIRED, sendPart, startUpload } from './api'
import type { UploadClient } from './clients'

const RESUME_KEY = 'videoResumePoint'
const SAMPLE_BYTES = 64 * 1024
/** After that the upload fails, and the member can try again. */
const MAX_OFFLINE_MS = 60_000

/** Every pick renames the file, so it is recognised by its size and its two ends. */
async function fingerprintOf(file: File): Promise<string> {
  const ends = await new Blob([file.slice(0, SAMPLE_BYTES), file.slice(-SAMPLE_BYTES)]).arrayBuffer()
  return `${file.size}:${bytesToHex(sha256(new Uint8Array(ends)))}`
}

/** Resolves with false if the phone finds no network in time. */
async function reconnected(): Promise<boolean> {
  let stop = () => {}
  const change = new Promise<void>((resolve) => {
    stop = onNetworkChange(({ isConnected }) => isConnected && resolve())
  })
  await Promise.race([change, delay(MAX_OFFLINE_MS)]).finally(stop)
  return networkStatus().isConnected
}

/** Returns a function that runs a request under the grant, repeats it when it fails, and renews an expired grant. */
async function authorised(client: UploadClient, file: File) {
  /** Returns the retries that are left. While the phone has no network, as in a tunnel, it waits and uses up none. */
  async function beforeRetry(reason: unknown, retries: number): Promise<number> {
    const isOffline = !networkStatus().isConnected
    if (isOffline ? !(await reconnected()) : !retries) throw reason
    if (asRecord(reason).code !== GRANT_EXPIRED) await delay(client.retryDelayMs)
    return isOffline ? retries : retries - 1
  }

  async function authorise(retries = client.retries): Promise<Grant> {
    try {
      return await client.authorise(file)
    } catch (reason) {
      if (!isUnanswered(reason)) throw reason
      return authorise(await beforeRetry(reason, retries))
    }
  }

  let grant = authorise()
  await grant

  return async function attempt<T>(send: (grant: Grant) => Promise<T>, retries = client.retries): Promise<T> {
    const used = grant
    const given = await used
    try {
      return await send(given)
    } catch (reason) {
      const left = await beforeRetry(reason, retries)
      // Parts that are under way together share one renewal.
      if (asRecord(reason).code === GRANT_EXPIRED && grant === used) grant = authorise()
      return attempt(send, left)
    }
  }
}

/** `onProgress` gets a fraction from 0 to 1, first when bytes start to go. */
export async function uploadInParts(
  client: UploadClient,
  file: File,
  onProgress: (fraction: number) => void,
): Promise<CloudVideo> {
  const attempt = await authorised(client, file)
  const parts = Array.from({ length: Math.ceil(file.size / client.partBytes) }, (_, index) => ({
    index,
    bytes: file.slice(index * client.partBytes, (index + 1) * client.partBytes),
    sentBytes: 0,
  }))

  const fingerprint = client.resumes ? await fingerprintOf(file) : ''
  const resume = asText(asRecord(webStorage.get(RESUME_KEY))[fingerprint])
  const { uploadId, received } = await attempt((grant) =>
    startUpload(grant, { type: file.type, parts: parts.length, resume }),
  )
  if (fingerprint) webStorage.set(RESUME_KEY, { [fingerprint]: uploadId })

  const waiting = parts.filter(({ index }) => !received.includes(index))
  const resumedBytes = waiting.reduce((rest, { bytes }) => rest - bytes.size, file.size)
  const report = () => onProgress(parts.reduce((sum, part) => sum + part.sentBytes, resumedBytes) / file.size)

  async function sendWaiting(): Promise<void> {
    const part = waiting.shift()
    if (!part) return
    const advance = (percent: number) => {
      part.sentBytes = Math.max(part.sentBytes, (part.bytes.size * percent) / 100)
      report()
    }
    // A part counts in full only once the service has accepted it.
    await attempt((grant) => sendPart(grant, { uploadId, ...part }, (percent) => advance(percent * 0.9)))
    advance(100)
    await sendWaiting()
  }

  report()
  // After a failure no further part starts, and those under way end before the caller hears of it.
  const lanes = Array.from({ length: client.parallelParts }, sendWaiting)
  await Promise.all(lanes).finally(() => {
    waiting.length = 0
    return Promise.allSettled(lanes)
  })

  const video = await attempt((grant) => completeUpload(grant, uploadId))
  webStorage.remove(RESUME_KEY)
  return video
}
