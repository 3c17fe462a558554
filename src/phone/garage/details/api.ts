import { asNumber, asText } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { t } from '@/kit/text'
import { requestSave } from '@/phone/core/api'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { getCarDetailInfo } from '@/phone/store/api'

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

interface CarNames {
  carNo?: string
  nickName?: string
}

/** As they are stored now. */
export async function getCarNames(carUuid: string): Promise<CarNames> {
  const details = await getCarDetailInfo(carUuid)
  if (!details.carUuid) throw new Error(t('car.notLoaded'))
  return { carNo: details.carNo, nickName: details.nickName }
}

/** The back-end overwrites both fields, so the unchanged one must be sent, too. */
export function saveCarNames(car: CarNames & { carVin: string }): Promise<string> {
  return requestSave('POST', BaseUrl.updateNormalInfo, car)
}

export const readMaintainInfo = record({
  id: text,
  mainTypeStr: text,
  mainStatusStr: text,
  mainMileageStr: text,
})
export type MaintainInfo = ReturnType<typeof readMaintainInfo>
