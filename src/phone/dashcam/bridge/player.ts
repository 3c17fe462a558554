/*
 * Drives the plug-in's native player for recordings and its recording of the phone's screen side.
 * Most calls go through one helper that turns a missing method, an empty result or a rejection
 * into the same failed reply, so callers test `success` instead of catching. Starting a preview
 * differs, as its callback stays in use: replies go on to the handlers after the promise has
 * settled.
 */
import { asFlag, asNumber, asRecord, asText, type DataRecord, isRecord } from '@/kit/data'
import { DASHCAM_MODULE, dashcamEvents, type DashcamMethod } from '@/kit/devices/dashcam'
import { failureText } from '@/kit/failure'
import { flag, record, text } from '@/kit/fields'
import type { Box } from '@/kit/views/measure'
import { call, carrierOf, hasMethod, missingText, subscribe } from './plugin'

export interface NativeReply {
  code: number
  success: boolean
  message: string
  data: DataRecord
}

export interface PreviewOptions extends Box {
  url: string
  cameraLabel: string
  local: boolean
  durationMs: number
}

export interface PreviewHandlers {
  onState(reply: NativeReply): void
  onError(reply: NativeReply): void
  onControl(action: string): void
}

const readRecordEvent = record({ recording: flag, event: text, message: text })

const failed = (message: string): NativeReply => ({ code: -1, success: false, message, data: {} })

function readReply(result: unknown): NativeReply {
  if (!isRecord(result)) return failed('empty')
  // Without a code, `success: true` stands for 0 and anything else for -1. Either sign is enough
  // below: code 5 with `success: true` keeps its 5 but is a success.
  const code = asNumber(result.code, result.success === true ? 0 : -1)
  const success = code === 0 || result.success === true
  return { code, success, message: asText(result.message), data: asRecord(result.data) }
}

/** Never rejects. */
async function command(method: DashcamMethod, options?: object): Promise<NativeReply> {
  if (!hasMethod(method)) return failed(missingText(`${DASHCAM_MODULE}.${method}`))
  return call(method, options).then(readReply, (reason) => failed(failureText(reason)))
}

/** Resolves with the first reply that is no control event; later ones reach only the handlers. */
export function nativeStartHistoryPreview(
  options: PreviewOptions,
  handlers: PreviewHandlers,
): Promise<NativeReply> {
  if (!hasMethod('startHistoryPreview')) return Promise.resolve(failed(missingText('startHistoryPreview')))
  return new Promise<NativeReply>((resolve) => {
    subscribe('startHistoryPreview', options, (result) => {
      const reply = readReply(result)
      // Returns before `resolve`, so a button pressed early can't pass for the answer to the
      // start.
      if (reply.data.event === 'control') return handlers.onControl(asText(reply.data.action))
      // An error reaches both handlers and also resolves the promise, with whatever `success` the
      // reply carries.
      if (reply.data.event === 'error') handlers.onError(reply)
      handlers.onState(reply)
      // Later calls have no effect, since a promise settles once.
      resolve(reply)
    })
  }).catch((reason) => failed(failureText(reason)))
}

export const nativeStopHistoryPreview = () => command('stopHistoryPreview')
export const nativeSetHistoryPreviewVisible = (visible: boolean) =>
  command('setHistoryPreviewVisible', { visible })
export const nativeUpdateHistoryPreviewLayout = (area: Box) => command('updateHistoryPreviewLayout', area)
export const nativeSetHistoryPreviewFullscreen = (fullscreen: boolean) =>
  command('setHistoryPreviewFullscreen', { fullscreen })

/** @public */
export const nativeCapturePlaybackFrame = ({ url, timeMs = 0 }: { url: string; timeMs?: number }) =>
  command('capturePlaybackFrame', { url, timeMs: Math.max(0, timeMs || 0) })

/** @public */
export const nativeTogglePhoneRecord = () => command('togglePhoneRecord')
/**
 * Both fields have defaults, but the object itself has none, so a caller must pass at least `{}`.
 */
export const nativeStopPhoneRecord = ({ save = true, recording = false }) =>
  command('stopPhoneRecord', { save, recording })

export async function nativeGetPhoneRecordState(): Promise<{ recording: boolean }> {
  const result = await call('getPhoneRecordState')
  // `??` lets a nested false stand; the outer field is read only when the nested one is null or
  // undefined. Unlike the commands above, this function passes a rejection on.
  return { recording: asFlag(asRecord(result?.data).recording ?? result?.recording) }
}

/** Returns the function that stops listening. */
export function listenPhoneRecordEvents(
  handler: (event: ReturnType<typeof readRecordEvent>) => void,
): () => void {
  return dashcamEvents.on('onLtDvrPhoneRecord', (event) =>
    handler(readRecordEvent(carrierOf(event, 'recording'))),
  )
}
