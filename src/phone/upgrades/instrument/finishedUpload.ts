import { record, text } from '@/kit/fields'
import { cacheUtil, UserUtil } from '@/phone/core/http'

/** A package that the instrument has received, until the version after its restart is known. */
const readUpload = record({ downloadUrl: text, version: text, msgId: text, carVin: text })
export type FinishedUpload = ReturnType<typeof readUpload>

const key = () => `instrumentUpload_${UserUtil.get()?.userId}`

/** The rider's own, so that the upgrade goes on after the app has ended. */
export const finishedUpload = {
  find(downloadUrl?: string): FinishedUpload | undefined {
    const upload = readUpload(cacheUtil.get(key()))
    return upload.version && upload.downloadUrl === downloadUrl ? upload : undefined
  },
  keep: (upload: FinishedUpload) => cacheUtil.set(key(), upload),
  forget: () => cacheUtil.del(key()),
}
