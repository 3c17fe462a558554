import { createStore, promisifyRequest } from 'idb-keyval'
import { withTimeout } from '@/kit/timeout'

/** A folder has no bytes. */
export interface Entry {
  path: string
  bytes?: Blob
  modified: number
}

const OPEN_TIMEOUT_MS = 5000

const database = createStore('files', 'entries')

/** In some browsers IndexedDB never opens. Only the opening has a timeout, since a large file may take long. */
const openStore: typeof database = async (mode, use) => {
  await withTimeout(
    database('readonly', () => {}),
    OPEN_TIMEOUT_MS,
  )
  return database(mode, use)
}

/** The entry at a path and all entries below it. */
export function findEntries(path: string): Promise<Entry[]> {
  return openStore('readonly', (store) => find(store, path))
}

export function putEntry(entry: Entry): Promise<void> {
  return openStore('readwrite', (store) => {
    store.put(entry, entry.path)
    return promisifyRequest(store.transaction)
  })
}

/** Moves a file or folder, or deletes it when `to` is omitted. Returns the number of entries affected. */
export function moveEntries(from: string, to?: string): Promise<number> {
  return openStore('readwrite', async (store) => {
    const entries = await find(store, from)
    for (const entry of entries) {
      store.delete(entry.path)
      const path = to + entry.path.slice(from.length)
      if (to) store.put({ ...entry, path }, path)
    }
    await promisifyRequest(store.transaction)
    return entries.length
  })
}

async function find(store: IDBObjectStore, path: string): Promise<Entry[]> {
  // "0" follows "/": the range holds the path, what lies below it, and a few neighbours like "path.jpg".
  const range = IDBKeyRange.bound(path, `${path}0`, false, true)
  const entries: Entry[] = await promisifyRequest(store.getAll(range))
  return entries.filter((entry) => entry.path === path || entry.path.startsWith(`${path}/`))
}
