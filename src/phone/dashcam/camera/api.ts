/*
 * Talks to the camera's HTTP interface: ping, file lists, status, deletion and settings. Requests
 * prefer the plug-in and use the app's own network layer only where the plug-in can't send. Either
 * way the answer becomes one reply shape, and failures are values in it until `dataOf` turns them
 * into a rejection.
 */
import { asList, asRecord, asText } from '@/kit/data'
import { failureText } from '@/kit/failure'
import { optionalNumber, record, text } from '@/kit/fields'
import { request } from '@/kit/network'
import { t } from '@/kit/text'
import {
  type CameraReply,
  type CameraRequest,
  failedReply,
  type FwPingResult,
  HTTP_TIMEOUT_MS,
  nativeHttpJson,
  nativePingFwVersion,
  readEnvelope,
} from '../bridge/network'
import { type Camera, DEFAULT_CAMERA_STATUS, type DvrTab, PAGE_SIZE } from '../media/model'
import { Scope } from '../scope'

const PROPERTY_TIMEOUT_MS = 3000
const FORMAT_TIMEOUT_MS = 60_000

export const PING_TIMEOUT_MS = 2500

/** The camera's code for a property that its firmware doesn't know. */
export const UNSUPPORTED = 703

const readSettings = record({
  gsr: text,
  loopRecord: text,
  duration: text,
  sd_total_mb: optionalNumber,
  sd_free_mb: optionalNumber,
})
export type CameraSettings = ReturnType<typeof readSettings>

/** Never rejects. The time limit also covers the plug-in's binding, which has none of its own. */
async function send({ timeoutMs = HTTP_TIMEOUT_MS, ...options }: CameraRequest): Promise<CameraReply> {
  // Only undefined leads to the second route. A request that the plug-in tried and failed comes
  // back as a failed reply and isn't sent again, which matters for deletions and formatting.
  const exchange = async () =>
    (await nativeHttpJson({ ...options, timeoutMs })) ??
    readEnvelope((await request({ ...options, timeout: timeoutMs })).data)
  return new Scope().run(exchange, timeoutMs).catch((reason) => failedReply(failureText(reason)))
}

/** Turns a failed reply into a rejection. */
export function dataOf({ ok, code, message, data }: CameraReply, fallbackKey: string): unknown {
  // Throws a plain object, not an Error, so that the catcher can still read the camera's code, for
  // instance to recognise `UNSUPPORTED`.
  if (!ok) throw { code, message: message || t(fallbackKey) }
  return data
}

async function pingFwVersion(serverUrl: string, timeoutMs: number): Promise<FwPingResult> {
  const { ok, code, message, data } = await send({ url: `${serverUrl}/api/firmware`, timeoutMs })
  // The camera's text may accompany a success too, so it is kept only for a failure.
  return { ok, code, fwVersion: asText(asRecord(data).version), message: ok ? '' : message }
}

/** Pings through the plug-in, or over HTTP where that can't. */
export async function pingCamera(serverUrl: string, timeoutMs: number, scope?: Scope): Promise<FwPingResult> {
  // A failed ping by the plug-in is a result and is returned as it is; it doesn't start a second
  // ping over HTTP.
  return (await nativePingFwVersion(serverUrl, timeoutMs, scope)) ?? pingFwVersion(serverUrl, timeoutMs)
}

/** One page of recordings, newest first, from the offset `from`. */
export function listFiles(options: {
  serverUrl: string
  camera: Camera
  property: DvrTab['property']
  from: number
}): Promise<CameraReply> {
  const { serverUrl, camera, property, from } = options
  // `from` counts recordings, not pages: the first page starts at 0 and the second at `PAGE_SIZE`.
  const query = `camera=${camera}&property=${property}&count=${PAGE_SIZE}&from=${from}&backward=1`
  return send({ url: `${serverUrl}/api/files?${query}` })
}

export async function getCameraStatus(serverUrl: string) {
  const { ok, code, message, data } = await send({
    url: `${serverUrl}/api/status`,
    timeoutMs: PROPERTY_TIMEOUT_MS,
  })
  // A failed reply has null as its data, so it also ends up with the default cameras. Callers must
  // look at `ok` or `usedDefault` before taking the list for the camera's own.
  const cameras = asList(asRecord(data).cameras)
  const usedDefault = cameras.length === 0
  return { ok, code, message, cameras: usedDefault ? DEFAULT_CAMERA_STATUS : cameras, usedDefault }
}

export function deleteFiles(paths: string[], serverUrl: string): Promise<CameraReply> {
  return send({ url: `${serverUrl}/api/delete`, method: 'POST', data: { paths } })
}

export function setProperty(key: string, value: string, serverUrl: string): Promise<CameraReply> {
  // Formatting the card gets 60 seconds, where other properties get 3.
  const timeoutMs = key === 'sdFormat' ? FORMAT_TIMEOUT_MS : PROPERTY_TIMEOUT_MS
  return send({ url: `${serverUrl}/api/property`, method: 'POST', data: { key, value }, timeoutMs })
}

/** Rejects when the camera refuses or doesn't respond. */
export async function getSettings(serverUrl: string): Promise<CameraSettings> {
  return readSettings(dataOf(await send({ url: `${serverUrl}/api/settings` }), 'dvr.fetchFailed'))
}
