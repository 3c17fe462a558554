import { asRecord, asText } from '@/kit/data'
import { cacheUtil } from '@/phone/core/http'

const KEY = 'userCar/lastShown'

/** The address and figures that the tab last showed for this vehicle, to fill it before the first responses. */
export function lastShown(carVin = ''): Record<string, string> {
  const cached = asRecord(cacheUtil.get(KEY))
  if (!carVin || cached.carVin !== carVin) return {}
  return Object.fromEntries(Object.entries(cached).map(([name, value]) => [name, asText(value)]))
}

export function saveLastShown(carVin: string, shown: Record<string, string>): void {
  cacheUtil.set(KEY, { ...lastShown(carVin), ...shown, carVin })
}

/** The address is personal, so it goes with the rider. */
export function forgetLastShown(): void {
  cacheUtil.del(KEY)
}
