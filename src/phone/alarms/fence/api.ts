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
export async function saveFence(carVin: string, { areaId, state, ...circle }: FenceData): Promise<void> {
  const fence = { name: carVin, carVin, ...circle, state: state ? 1 : 0 }
  if (areaId) await requestSave('POST_FORM', BaseUrl.fenceUpdate, { ...fence, areaId })
  else await requestSave('POST_FORM', BaseUrl.fenceAdd, fence)
}
