import type { DataRecord } from '@/kit/data'
import { onNetworkChange } from '@/kit/network'
import { uploadEvents } from './api'
import { createEvent, currentRoute, type EventProps, type TrackEvent } from './event'
import { log, readEvents, saveEvents } from './saved'

const MAX_QUEUED = 500
const BATCH_SIZE = 30

/** The delay before the next batch is sent. */
const FLUSH_DELAY_MS = { usual: 60_000, restored: 1500, reconnected: 1000, next: 250 }
const RETRY_DELAY_MS = { first: 5000, longest: 300_000 }

export interface FlushOptions {
  /** Keep sending batches until the queue is empty or one fails. */
  drain?: boolean
}

/** Sends usage events to the back-end. They are queued in storage, so that killing the app loses none. */
export function createTracker() {
  let isLoaded = false
  let queue: DataRecord[] = []
  let inFlight: DataRecord[] = []
  let isFlushWanted = false
  let failures = 0
  /** A batch that failed goes out unchanged, so that the back-end can tell a repeat. */
  let nextBatchSize = BATCH_SIZE
  let flushTimer: ReturnType<typeof setTimeout> | undefined
  let flushTime = 0
  let retryTimer: ReturnType<typeof setTimeout> | undefined
  let stayStartTime: number | undefined
  let getTerminalId = () => ''

  function load(): void {
    if (isLoaded) return
    isLoaded = true
    const interrupted = readEvents('_trk_if')
    // If the app was killed between the two writes that move a batch, the batch is under both keys.
    const moved = new Set(interrupted.map(({ _localId }) => _localId))
    queue = readEvents('_trk').filter(({ _localId }) => !moved.has(_localId))
    if (interrupted.length) returnToQueue(interrupted)

    onNetworkChange(({ isConnected }) => {
      if (!isConnected) return
      failures = 0
      schedule(FLUSH_DELAY_MS.reconnected, true)
    })
  }

  function saveQueue(): void {
    const surplus = queue.length - MAX_QUEUED
    if (surplus > 0) {
      queue.splice(0, surplus)
      log(`queue trimmed, removed=${surplus}`)
    }
    saveEvents('_trk', queue)
  }

  function saveInFlight(batch: DataRecord[]): void {
    inFlight = batch
    saveEvents('_trk_if', batch)
  }

  function returnToQueue(batch: DataRecord[]): void {
    queue = [...batch, ...queue]
    nextBatchSize = batch.length
    saveQueue()
    saveInFlight([])
  }

  /** A flush that isn't forced never postpones an earlier one. */
  function schedule(delay: number, isForced = false): void {
    if (inFlight.length) {
      isFlushWanted = true
      return
    }
    if (isForced || delay <= 1000) clearTimeout(retryTimer)
    const time = Date.now() + delay
    if (flushTimer !== undefined && !isForced && flushTime <= time) return
    clearTimeout(flushTimer)
    flushTime = time
    flushTimer = setTimeout(flush, delay)
  }

  /** Sends one batch; resolves with true when the back-end accepted it. */
  async function flush({ drain = false }: FlushOptions = {}): Promise<boolean> {
    load()
    isFlushWanted = inFlight.length > 0
    if (isFlushWanted) return false
    clearTimeout(retryTimer)
    clearTimeout(flushTimer)
    flushTimer = undefined
    if (!queue.length) return false

    saveInFlight(queue.splice(0, nextBatchSize))
    nextBatchSize = BATCH_SIZE
    saveQueue()
    try {
      await uploadEvents(inFlight)
    } catch (reason) {
      log(`POST fail, count=${inFlight.length}, err=${JSON.stringify(reason)}`)
      retryLater()
      return false
    }

    failures = 0
    saveInFlight([])
    if (drain || isFlushWanted) void flush({ drain })
    else if (queue.length) schedule(FLUSH_DELAY_MS.next, true)
    return true
  }

  function retryLater(): void {
    returnToQueue(inFlight)
    const wait = Math.min(RETRY_DELAY_MS.first * 2 ** failures, RETRY_DELAY_MS.longest)
    failures++
    retryTimer = setTimeout(flush, Math.round(wait * (0.85 + Math.random() * 0.3)))
  }

  function track(
    name: string,
    props?: EventProps,
    { immediate = false, drain = false }: FlushOptions & { immediate?: boolean } = {},
  ): TrackEvent {
    load()
    const event = createEvent(name, getTerminalId(), props)
    queue.push(event)
    saveQueue()
    const isFull = queue.length >= BATCH_SIZE
    schedule(isFull ? 0 : FLUSH_DELAY_MS.usual, isFull)
    if (immediate) void flush({ drain })
    return event
  }

  function restore(): void {
    load()
    if (queue.length) schedule(FLUSH_DELAY_MS.restored)
  }

  return {
    track,
    flush,
    restore,
    /** Tells the tracker where to read the current vehicle's terminal id, which every event carries. */
    provideTerminalId(getter: () => string): void {
      getTerminalId = getter
    },
    onAppShow: restore,
    onAppHide: () => void flush({ drain: true }),
    stayStart(): void {
      stayStartTime = Date.now()
    },
    /** Does nothing unless `stayStart` was called. */
    stayEnd(page = currentRoute()): void {
      if (stayStartTime === undefined) return
      track('rp_page_stay', { page, dur_ms: Date.now() - stayStartTime })
      stayStartTime = undefined
    },
  }
}

export const tracker = createTracker()
