import { asNumber, asText } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { settle } from '@/kit/state'
import { t } from '@/kit/text'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { getCarDetailInfo } from '@/phone/store/api'
import type { VehicleIds } from '@/phone/store/useVehicleRecord'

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

export interface CarNames {
  carNo?: string
  nickName?: string
}

/** As they are stored now. */
export async function getCarNames(carUuid: string): Promise<CarNames> {
  const details = await getCarDetailInfo(carUuid)
  if (!details.carUuid) throw new Error(t('car.notLoaded'))
  return { carNo: details.carNo, nickName: details.nickName }
}

/** The back-end overwrites both fields, so the unchanged one must be sent, too. Resolves with the text to show. */
export async function saveCarNames(
  { carVin, carUuid }: Pick<VehicleIds, 'carVin' | 'carUuid'>,
  names: CarNames,
): Promise<string> {
  const answer = await settle({
    name: `car-names:${carVin}`,
    // An indicator could lie over the lock's slider: the rider may have gone back before it is sent.
    send: () => requestQuietly('POST', BaseUrl.updateNormalInfo, { carVin, ...names }),
    async isDone() {
      const { carNo = '', nickName = '' } = await getCarNames(carUuid)
      return carNo === (names.carNo ?? '') && nickName === (names.nickName ?? '')
    },
  })
  return answer?.message || t('tip.save_success')
}

export const readMaintainInfo = record({
  id: text,
  mainTypeStr: text,
  mainStatusStr: text,
  mainMileageStr: text,
})
export type MaintainInfo = ReturnType<typeof readMaintainInfo>
