import { asRecord, asText } from '@/kit/data'
import { failureText } from '@/kit/failure'
import { flag, numberOr, record, text } from '@/kit/fields'
import { systemInfo } from '@/kit/system'
import { ldvrLog, ldvrWarn } from '../log'
import { call, hasMethod, subscribe } from './plugin'

export const CAMERA_PERMISSION_DENIED = 'CAMERA_PERMISSION_DENIED'
const CANCELLED_BY_USER = -2

const readOutcome = record({ code: numberOr(-1), success: flag, message: text })
const readPreparation = record({ ok: flag, code: text, message: text })
const readScanEvent = record({ event: text, code: text, result: text, message: text })

export type ScanEvent = ReturnType<typeof readScanEvent>

/** Opens the full-screen scanner of Android. Resolves with undefined when the user cancels; rejects on a failure. */
export async function nativeOpenScan(): Promise<string | undefined> {
  if (!hasMethod('openScan')) throw new Error('openScan missing')
  const reply = await call('openScan').catch((reason) => {
    ldvrWarn('openScan.throw', { message: failureText(reason) })
    throw reason
  })
  const result = reply ?? { message: 'empty' }
  const { code, success, message } = readOutcome(result)
  // The scanned text holds the hotspot's password.
  ldvrLog('openScan.result', { code, success, message })
  if (code === CANCELLED_BY_USER || /cancel|取消/i.test(message)) return undefined
  if (code !== 0 && !success) throw new Error(message)
  const data = asRecord(result.data)
  return [data.result, data.scanResult, result.result].map((read) => asText(read).trim()).find(Boolean) ?? ''
}

/** Settles the camera permission of iOS ahead of the scan. Undefined when the plug-in can't. */
export async function nativePrepareQrScan(): Promise<ReturnType<typeof readPreparation> | undefined> {
  if (!hasMethod('prepareQrScan')) return undefined
  const preparation = readPreparation(await call('prepareQrScan'))
  ldvrLog('scan permission ready', preparation)
  return preparation
}

/** Lays the scanner of iOS over the whole screen; throws when the plug-in lacks it. */
export function nativeStartQrScan(onEvent: (event: ScanEvent) => void): void {
  const { screenWidth: width, screenHeight: height } = systemInfo()
  subscribe('startQrScan', { left: 0, top: 0, width, height }, (event) => onEvent(readScanEvent(event)))
}

export function nativeStopQrScan(reason: string): void {
  call('stopQrScan', { reason }).catch(() => {})
}
