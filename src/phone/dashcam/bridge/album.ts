/*
 * Saves a local photo or video to the phone's album through the plug-in, and cancels such an
 * export. Progress can arrive by the method's own repeated callback and by a global event, and
 * both end in one function that filters it. Callbacks are first classified into progress, final
 * result or neither, and the first final one settles the promise. The set of running requests and
 * the latest request id are shared by all exports, so each export removes its own entries when it
 * ends.
 */
import { asFlag, asNumber, asRecord, asText, type DataRecord, isRecord } from '@/kit/data'
import { clamp } from '@/kit/clamp'
import { dashcamEvents } from '@/kit/devices/dashcam'
import { failureText } from '@/kit/failure'
import { t } from '@/kit/text'
import { ldvrLog, ldvrWarn, stopwatch } from '../log'
import { toNativePath } from '../media/paths'
import { call, carrierOf, hasMethod, missingText, subscribe } from './plugin'

export interface AlbumSaveResult {
  ok: boolean
  canceled: boolean
  diagnostic: string
  message: string
  uri: string
}

export type OnProgress = (percent: number, tip: string) => void

const CANCELED = /^cancell?ed$/i
/**
 * Anchored at both ends, so a longer message that merely contains "saved" doesn't end an export.
 */
const TERMINAL = /^(done|saved|completed?|success|error|failed|cancell?ed)$/i
/** Words that would be no reason for a failure. */
const MEANINGLESS = /^(|done|saved|ok|success|completed?)$/i
/**
 * Listed by value because an absent flag is undefined, which must not count as a failure.
 */
const FALSE_FLAGS: unknown[] = [false, 0, '0', 'false']

const inFlight = new Set<string>()
let latestRequestId = ''

/** Plug-in versions differ in whether a field lies at the top of a callback or under its `data`. */
function classify(outer: DataRecord) {
  const inner = isRecord(outer.data) ? outer.data : outer
  const field = (name: string): string => asText(inner[name]) || asText(outer[name])
  const [event, message, code] = [field('event').toLowerCase(), field('message'), field('code')]
  const flags = [inner.ok, inner.success, outer.ok, outer.success]

  const canceled =
    [inner.canceled, outer.canceled].some(asFlag) || CANCELED.test(event) || CANCELED.test(message)
  // One sign of failure outweighs any sign of success: `ok: true` together with code '5' is a
  // failure.
  const hasFailed =
    canceled ||
    flags.some((flag) => FALSE_FLAGS.includes(flag)) ||
    ['error', 'failed'].includes(event) ||
    (code !== '' && code !== '0')
  const ok = !hasFailed && (flags.some(asFlag) || code === '0')

  // The message is consulted only when there is no event, so "done" as the text of a progress
  // event ends nothing.
  const isOver = hasFailed || TERMINAL.test(event || message.trim())
  const isProgress = !isOver && ([event, message].includes('progress') || field('percent') !== '')
  const reason = MEANINGLESS.test(message) ? t('dvr.album.failed') : message
  const result: AlbumSaveResult = {
    ok,
    canceled,
    diagnostic: field('diagnostic'),
    message: canceled ? t('dvr.canceled') : ok ? t('dvr.album.saved') : reason,
    uri: ok ? field('uri') : '',
  }
  // A callback without an event that isn't progress counts as final, so a bare `{ ok: true, uri }`
  // settles the export. An unknown event such as "started" is neither progress nor final and is
  // only logged.
  return {
    requestId: field('requestId'),
    event,
    message,
    percent: field('percent'),
    isProgress,
    isFinal: !isProgress && (isOver || !event),
    result,
  }
}

/** Several exports may run at once: each takes only the callbacks and events of its own request id. */
export async function nativeSaveLocalMediaToAlbum(
  { path, type = 'video', name = '' }: { path: string; type?: 'photo' | 'video'; name?: string },
  onProgress?: OnProgress,
): Promise<AlbumSaveResult> {
  if (!hasMethod('saveLocalMediaToAlbum')) {
    return classify({ ok: false, message: missingText('saveLocalMediaToAlbum') }).result
  }
  const requestId = `album_${Date.now()}_${Math.random().toString(36).slice(2)}`
  // Must be read before the id is added, since the set is never empty afterwards.
  const startedAlone = inFlight.size === 0
  inFlight.add(requestId)
  latestRequestId = requestId
  let lastPercent = -1
  const counts = { callbacks: 0, events: 0 }
  const elapsedMs = stopwatch()

  function takeProgress(event: unknown, source: 'keepalive' | 'global'): void {
    const progress = carrierOf(event, 'percent')
    const id = asText(progress.requestId) || asText(asRecord(event).requestId)
    // An event with an id must match this request. A global one without an id is taken only if no
    // other export was running at the start, as it might belong to that one.
    if (id ? id !== requestId : source === 'global' && !startedAlone) return
    if (source === 'global') counts.events++
    const percent = asNumber(progress.percent, NaN)
    if (Number.isNaN(percent)) return ldvrWarn('album.progress.badPercent', { source })
    // Both sources may report the same step, so after 40 another 40 or a 35 is dropped. A value of
    // 100 or more passes even when repeated.
    if (percent <= lastPercent && percent < 100)
      return ldvrLog('album.progress.skipStale', { source, percent, lastPercent })
    ldvrLog('album.progress.raw', { source, percent })
    lastPercent = percent
    onProgress?.(clamp(percent, 0, 100), asText(progress.tip))
  }

  ldvrLog('album.save.start', { requestId, type, name, path: path.slice(-80) })
  const stopListening = dashcamEvents.on('onLtDvrAlbumProgress', (event) => takeProgress(event, 'global'))

  return new Promise((resolve) => {
    function onCallback(callback: unknown): void {
      const { requestId: id, isProgress, isFinal, result, ...said } = classify(asRecord(callback))
      // Once the id has left the set, late callbacks are ignored. A callback without an id is
      // accepted, because it came through this request's own function.
      if (!inFlight.has(requestId) || (id && id !== requestId)) return
      ldvrLog('album.callback', {
        count: ++counts.callbacks,
        ...said,
        lastPercent,
        ok: result.ok,
        elapsedMs: elapsedMs(),
      })
      if (isProgress) takeProgress(callback, 'keepalive')
      if (!isFinal) return

      inFlight.delete(requestId)
      // A newer export may have taken this place meanwhile, and its id must stay for a cancel.
      if (latestRequestId === requestId) latestRequestId = ''
      stopListening()
      ldvrLog('album.save.finish', { ...result, lastPercent, ...counts, elapsedMs: elapsedMs() })
      resolve(result)
    }

    try {
      subscribe('saveLocalMediaToAlbum', { path: toNativePath(path), type, name, requestId }, onCallback)
    } catch (reason) {
      ldvrWarn('album.save.invokeFail', { message: failureText(reason) })
      // With `ok: false` this classifies as final, so a failed start takes the same clean-up and
      // resolves the promise rather than rejecting it.
      onCallback({ ok: false, message: failureText(reason) })
    }
  })
}

/** Cancels the latest export. Without `cancelable`, the file in progress will still be saved. */
export async function nativeCancelAlbumExport(): Promise<{
  ok: boolean
  cancelable: boolean
  message: string
}> {
  const canCancel = hasMethod('cancelAlbumExport')
  ldvrLog('album.cancel.request', { requestId: latestRequestId, hasMethod: canCancel })
  if (!canCancel) return { ok: false, cancelable: false, message: 'cancelAlbumExport missing' }
  try {
    // A reply that is no record counts as a successful cancel.
    const result = (await call('cancelAlbumExport', { requestId: latestRequestId })) ?? { ok: true }
    ldvrLog('album.cancel.result', result)
    return { ok: asFlag(result.ok), cancelable: result.cancelable !== false, message: asText(result.message) }
  } catch (reason) {
    ldvrWarn('album.cancel.fail', { message: failureText(reason) })
    return { ok: false, cancelable: false, message: failureText(reason) }
  }
}
