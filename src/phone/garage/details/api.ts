import { asNumber, asText } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { requestSave } from '@/phone/core/api'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'

const textOrZero = (value: unknown) => asText(value) || '0'

const readRideTotals = record({
  subRouteMileage: (kilometres) => Math.trunc(asNumber(kilometres)),
  subRouteAvgSpeed: textOrZero,
  subRouteSecStr: textOrZero,
})
export type RideTotals = ReturnType<typeof readRideTotals>

export function getRideTotals(vin: string): Promise<RideTotals> {
  return requestQuietly('POST', BaseUrl.queryRouteStat, { vin }).then(dataOf(readRideTotals))
}

/** The back-end overwrites both fields, so the unchanged one must be sent, too. */
export function saveCarNames(car: { carVin: string; carNo?: string; nickName?: string }): Promise<string> {
  return requestSave('POST', BaseUrl.updateNormalInfo, car)
}

export const readMaintainInfo = record({
  id: text,
  mainTypeStr: text,
  mainStatusStr: text,
  mainMileageStr: text,
})
export type MaintainInfo = ReturnType<typeof readMaintainInfo>
