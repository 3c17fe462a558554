import { asRecord } from '@/kit/data'
import { settle } from '@/kit/state'
import { requestSave } from '@/phone/core/api'
import { BaseUrl } from '@/phone/core/baseUrl'
import { rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type FenceData, readFence } from './model'

/** Null when the vehicle has none. A fence is named after its vehicle. */
export async function getFence(carVin: string): Promise<FenceData | null> {
  const [fence] = await requestQuietly('POST', BaseUrl.fenceList, { name: carVin }).then(rowsOf(readFence))
  return fence ?? null
}

/** Adds a fence that has no `areaId` yet, and changes one that has. */
export async function saveFence(carVin: string, { areaId, ...wanted }: FenceData): Promise<void> {
  const fence = { name: carVin, carVin, ...wanted, state: wanted.state ? 1 : 0 }
  await settle({
    name: `fence:${carVin}`,
    send: () =>
      areaId
        ? requestSave('POST_FORM', BaseUrl.fenceUpdate, { ...fence, areaId })
        : requestSave('POST_FORM', BaseUrl.fenceAdd, fence),
    async isDone() {
      const stored = asRecord(await getFence(carVin))
      return Object.entries(wanted).every(([field, value]) => stored[field] === value)
    },
  })
}
