import { asRecord, type DataRecord } from '@/kit/data'
import { Emitter } from '@/kit/emitter'
import { failureText } from '@/kit/failure'
import type { NativeMethod } from '../nativeModules'

/** The plug-in's app-wide native events. */
export const dashcamEvents = new Emitter<{
  onLtDvrAlbumProgress: [event: unknown]
  onLtDvrPhoneRecord: [event: unknown]
}>()

export type Callback = (result: DataRecord) => void

export const SUCCESS = { ok: true, success: true, code: 0 }
export const FAILURE = { ok: false, success: false, code: -1 }

/** A method that ends with one callback: what `run` returns, or its failure. `notify` sends earlier ones. */
// @__NO_SIDE_EFFECTS__
export function method(
  run: (options: DataRecord, notify: Callback) => DataRecord | void | Promise<DataRecord | void>,
): NativeMethod {
  return async (options, done) => {
    try {
      done({ ...SUCCESS, ...(await run(asRecord(options), done)) })
    } catch (reason) {
      done({ ...FAILURE, message: failureText(reason) })
    }
  }
}
