import { asRecord, type DataRecord, isRecord } from '@/kit/data'
import { DASHCAM_MODULE, type DashcamMethod } from '@/kit/devices/dashcam'
import { nativeModule } from '@/kit/devices/nativeModules'

export const getNativeWifiPlugin = () => nativeModule(DASHCAM_MODULE)

/** An older build of the app may lack the plug-in or single methods of it. */
export const hasMethod = (method: DashcamMethod): boolean => getNativeWifiPlugin()?.[method] !== undefined

export const missingText = (method: string): string => `${method} missing (update app)`

/** For a method that calls back repeatedly. Throws when it is missing. */
export function subscribe(method: DashcamMethod, options: object, callback: (result: unknown) => void): void {
  const run = getNativeWifiPlugin()?.[method]
  if (!run) throw new Error(`${method} missing`)
  run(options, callback)
}

/** Resolves with the first result; undefined when that is no record or the method is missing. */
export async function call(method: DashcamMethod, options: object = {}): Promise<DataRecord | undefined> {
  if (!hasMethod(method)) return undefined
  const result = await new Promise((resolve) => subscribe(method, options, resolve))
  return isRecord(result) ? result : undefined
}

/** The record that has this field: the event itself, its `detail` or its `data`. */
export function carrierOf(event: unknown, field: string): DataRecord {
  const outer = asRecord(event)
  return [outer, outer.detail, outer.data].map(asRecord).find((record) => field in record) ?? outer
}
