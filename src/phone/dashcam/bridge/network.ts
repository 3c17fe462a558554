import { asNumber, asText, isRecord } from '@/kit/data'
import { failureText } from '@/kit/failure'
import { flag, number, numberOr, record, text } from '@/kit/fields'
import { t } from '@/kit/text'
import { ldvrLog } from '../log'
import { BridgeTimeout, createConnectionScope, DVR_BRIDGE_TIMEOUT } from '../scope'
import { call, hasMethod } from './plugin'

export const BINDING_TIMEOUT_MS = 1000
export const HTTP_TIMEOUT_MS = 8000
/** Stands in for the camera's code when no envelope came. */
export const NO_REPLY = -1

export interface FwPingResult {
  ok: boolean
  code: number
  fwVersion: string
  message: string
  /** The plug-in's number, or a text for a failure on our side. */
  errorCode?: number | string
  errorDomain?: string
  errorDetails?: string
  /** iOS: "waiting" while the system's prompt is open, "blocked" when it was refused. */
  localNetworkAccess?: string
  permissionPending?: boolean
  /** Where the plug-in found the camera, if it tells. */
  resolvedServerUrl?: string
  pathDiagnostic?: unknown
  diagnostics?: unknown
}

export interface CameraReply {
  ok: boolean
  /** The camera's code, or `NO_REPLY`. */
  code: number
  /** The camera's own text for its code. */
  codeText: string
  /** That text, or why no envelope came. */
  message: string
  data: unknown
  /** The response as it came. */
  raw?: unknown
}

export interface CameraRequest {
  url: string
  method?: 'GET' | 'POST'
  data?: object
  timeoutMs?: number
}

const readPing = record({
  ok: flag,
  code: numberOr(-1),
  fwVersion: text,
  message: text,
  errorCode: number,
  errorDomain: text,
  errorDetails: text,
  localNetworkAccess: text,
  permissionPending: flag,
  resolvedServerUrl: text,
})

export function failedPing(message: string, errorCode?: string): FwPingResult {
  return { ok: false, code: -1, fwVersion: '', message, errorCode }
}

export function failedReply(message: string, raw?: unknown): CameraReply {
  return { ok: false, code: NO_REPLY, codeText: '', message, data: null, raw }
}

export function readEnvelope(body: unknown): CameraReply {
  if (!isRecord(body)) return failedReply('invalid json', body)
  const code = asNumber(body.code, NO_REPLY)
  const codeText = asText(body.code_text)
  return { ok: code === 0, code, codeText, message: codeText, data: body.data ?? null, raw: body }
}

/** Routes the app's traffic through the Wi-Fi that the phone is on. */
export async function bindDvrWifiNetwork(): Promise<boolean> {
  const result = await call('bindActiveWifi')
  const ok = result?.success === true
  ldvrLog('bindDvrWifiNetwork', { ok, message: result?.message })
  return ok
}

export async function logNetworkDiagnostics(): Promise<void> {
  const diagnostics = await call('getNetworkDiagnostics')
  if (diagnostics) ldvrLog('networkDiagnostics', diagnostics)
}

/** Undefined when the plug-in can't ping. */
export async function nativePingFwVersion(
  serverUrl: string,
  timeoutMs: number,
  scope = createConnectionScope(),
): Promise<FwPingResult | undefined> {
  scope.check()
  if (!hasMethod('pingFwVersion')) return undefined
  try {
    await scope.run(bindDvrWifiNetwork, BINDING_TIMEOUT_MS)
  } catch (reason) {
    scope.check()
    if (reason instanceof BridgeTimeout) return failedPing(t('dvr.binding.timeout'), DVR_BRIDGE_TIMEOUT)
    return failedPing(failureText(reason, t('dvr.binding.failed')), 'DVR_BRIDGE_ERROR')
  }
  const result = await call('pingFwVersion', { serverUrl, timeoutMs })
  return (
    result && { ...readPing(result), pathDiagnostic: result.pathDiagnostic, diagnostics: result.diagnostics }
  )
}

/** Undefined when the plug-in can't send requests. */
export async function nativeHttpJson(request: CameraRequest): Promise<CameraReply | undefined> {
  if (!hasMethod('httpRequest')) return undefined
  const { url, method = 'GET', data, timeoutMs = HTTP_TIMEOUT_MS } = request
  await bindDvrWifiNetwork()
  const body = method === 'POST' && data ? JSON.stringify(data) : null
  const result = await call('httpRequest', { url, method, body, timeoutMs })
  if (!result?.ok) return failedReply(asText(result?.message) || 'native http fail', result?.raw)
  return readEnvelope(result.body ?? result.raw)
}
