import { asText } from '@/kit/data'
import { failureText } from '@/kit/failure'
import { files, toFile } from '@/kit/files'
import { download } from '@/kit/network'
import { phoneStorage } from '@/kit/storage'

const inFlight = new Map<string, Promise<string | null>>()

/** Downloads a picture once and returns its local path; null when it can't be cached. Never rejects. */
export function getCachedFile(key: string, source: string): Promise<string | null> {
  if (!key || !source) return Promise.resolve(null)
  const running = inFlight.get(key)
  if (running) return running
  const task = findOrFetch(key, source).finally(() => inFlight.delete(key))
  inFlight.set(key, task)
  return task
}

async function findOrFetch(key: string, source: string): Promise<string | null> {
  try {
    const known = asText(phoneStorage.get(key))
    if (known && (await files.info(known))) return known
    if (known) console.info('缓存失效，重新缓存:', key)
    phoneStorage.remove(key)

    const file = source.startsWith('http') ? await fetchPicture(source) : source
    const path = await files.keep(file)
    phoneStorage.set(key, path)
    // A temporary file would take memory for as long as the app runs.
    if (file !== source) await files.remove(file)
    return path
  } catch (reason) {
    console.warn('缓存失败:', failureText(reason))
    return null
  }
}

async function fetchPicture(url: string): Promise<string> {
  const { status, path } = await download({ url })
  if (status !== 200 && status !== 206) throw new Error(`HTTP ${status}`)
  // The login page of a public Wi-Fi and a back-end's refusal come with a good status, too, and would be kept for good.
  const { type } = await toFile(path)
  if (/^text\/|json/.test(type)) throw new Error(`${type} in place of a picture`)
  return path
}
