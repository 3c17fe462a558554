import { asList, asRecord } from '@/kit/data'
import { Emitter } from '@/kit/emitter'
import { dataOf, listFiles } from '../camera/api'
import { playbackSettled } from '../camera/playbackMode'
import { ldvrLog, ldvrWarn, stopwatch } from '../log'
import {
  type Camera,
  type DvrFile,
  type DvrTab,
  isListableDvrFile,
  normalizeFile,
  PAGE_SIZE,
  type TabKey,
} from '../media/model'

/** More than a memory card holds; it stops a firmware that ignores the offset. */
const MAX_OFFSET = 2000

/** The rows of one tab that have been loaded so far. */
export interface Listing {
  list: DvrFile[]
  /** The offset of each camera's next page. */
  from: Record<Camera, number>
  hasMore: boolean
  /** The card may hold more or fewer, since a camera didn't respond or confirm. The next load asks it again. */
  isStale: boolean
}

export const NEW_LISTING: Listing = {
  list: [],
  from: { front: 0, rear: 0 },
  hasMore: true,
  isStale: false,
}

/** By camera and tab, for as long as the app runs. It never holds an empty list. */
export const listSessionCache = new Map<string, Listing>()

export function saveListSession(key: string, listing: Listing): void {
  if (listing.list.length) listSessionCache.set(key, listing)
  else listSessionCache.delete(key)
}

const card = new Emitter<{ formatted: [] }>()

/** Returns the function that stops listening. */
export const onCardFormatted = (handler: () => void) => card.on('formatted', handler)

export function forgetRecordings(): void {
  listSessionCache.clear()
  card.emit('formatted')
}

export interface ListSource {
  serverUrl: string
  cameras: Camera[]
  property: DvrTab['property']
  tab: TabKey
}

/** Rejects when the camera refuses or doesn't respond. `count` includes the rows that aren't listable. */
export async function fetchOne(options: Parameters<typeof listFiles>[0] & { tab: TabKey }) {
  const { camera, property, from } = options
  await playbackSettled()
  const elapsedMs = stopwatch()
  ldvrLog('deviceFiles.fetchOne.start', options)
  const reply = await listFiles(options)
  const { files, amount } = asRecord(reply.data)
  const { ok, code, message } = reply
  const outcome = { camera, property, from, code, message, elapsedMs: elapsedMs() }
  if (ok) ldvrLog('deviceFiles.fetchOne.result', { ...outcome, ok, amount, files: asList(files).length })
  else ldvrWarn('deviceFiles.fetchOne.fail', outcome)
  dataOf(reply, 'dvr.fetchFailed')
  const rows = asList(files).map((file) => ({ ...normalizeFile(file), camera }))
  return { camera, rows: rows.filter(isListableDvrFile), count: rows.length }
}

/** Adds the next page of every camera. Rejects if one doesn't respond and the others have nothing new. */
export async function withNextPage(listing: Listing, source: ListSource): Promise<Listing> {
  const { cameras, ...shared } = source
  const outcomes = await Promise.allSettled(
    cameras.map((camera) => fetchOne({ ...shared, camera, from: listing.from[camera] })),
  )
  const pages = outcomes.flatMap((outcome) => (outcome.status === 'fulfilled' ? outcome.value : []))
  const refusal = outcomes.find((outcome) => outcome.status === 'rejected')

  const from = { ...listing.from }
  for (const { camera, count } of pages) from[camera] += count
  const list = [
    ...new Map([...listing.list, ...pages.flatMap(({ rows }) => rows)].map((row) => [row.id, row])).values(),
  ]
  const isUnchanged = list.length === listing.list.length
  if (refusal && isUnchanged) throw refusal.reason
  const isFull = pages.reduce((sum, { count }) => sum + count, 0) >= PAGE_SIZE
  const next = { list, from, hasMore: isFull || !!refusal, isStale: !!refusal }

  // Recordings made since the last page push the known ones down, so a whole page may bring nothing new.
  const isStuck = isUnchanged && isFull
  if (!isStuck) return next
  return Math.max(from.front, from.rear) < MAX_OFFSET
    ? withNextPage(next, source)
    : { ...next, hasMore: false }
}

/** Which of these recordings the camera no longer lists. It is asked only as far as they reach. */
export async function findMissing(rows: DvrFile[], source: Omit<ListSource, 'cameras'>): Promise<DvrFile[]> {
  const listedIds = new Set<string>()
  for (const camera of new Set(rows.map((row) => row.camera))) {
    const isInReach = ({ time }: DvrFile) => rows.some((row) => row.camera === camera && row.time <= time)
    let listing = NEW_LISTING
    do listing = await withNextPage(listing, { ...source, cameras: [camera] })
    while (listing.hasMore && listing.list.every(isInReach))
    for (const { id } of listing.list) listedIds.add(id)
  }
  return rows.filter(({ id }) => !listedIds.has(id))
}

/** The camera's later files move up by as many as were deleted. */
export function withoutRows(listing: Listing, deleted: DvrFile[]): Listing {
  const { list, from } = listing
  const ids = new Set(deleted.map(({ id }) => id))
  const lowered = (camera: Camera) =>
    from[camera] - list.filter((row) => row.camera === camera && ids.has(row.id)).length
  return {
    ...listing,
    list: list.filter(({ id }) => !ids.has(id)),
    from: { front: lowered('front'), rear: lowered('rear') },
  }
}
