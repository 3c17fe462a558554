import { asRecord, asText } from '@/kit/data'
import { cacheUtil } from '@/phone/core/http'

const KEY = 'userCar/lastShown'

/** What the tab showed last of a vehicle, for the moment before the first answers. */
export function lastShown(carVin = ''): Record<string, string> {
  const kept = asRecord(cacheUtil.get(KEY))
  if (!carVin || kept.carVin !== carVin) return {}
  return Object.fromEntries(Object.entries(kept).map(([name, value]) => [name, asText(value)]))
}

export function keepShown(carVin: string, shown: Record<string, string>): void {
  cacheUtil.set(KEY, { ...lastShown(carVin), ...shown, carVin })
}
