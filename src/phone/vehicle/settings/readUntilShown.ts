import { delay } from '@/kit/delay'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { getCarDetailInfo } from '@/phone/store/api'
import { type RemoteSetting, valueOf } from './model'

const INTERVAL_MS = 2000
const MAX_READS = 5

/**
 * The vehicle's details with a setting's new value, behind whose task they lag; undefined if they don't come to show it. A
 * failed read counts as one that doesn't.
 */
export async function readUntilShown(
  setting: RemoteSetting,
  value: string | undefined,
  carUuid: string | undefined,
  isWanted = () => true,
): Promise<CarDetailInfo | undefined> {
  for (let read = 1; read <= MAX_READS && isWanted(); read++) {
    const fresh = await getCarDetailInfo(carUuid).catch(() => undefined)
    if (fresh?.carUuid && valueOf(setting, fresh) === value) return fresh
    if (read < MAX_READS) await delay(INTERVAL_MS)
  }
  return undefined
}
