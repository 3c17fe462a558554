import { asNumber, type DataRecord } from '@/kit/data'
import { settle } from '@/kit/state'
import { t } from '@/kit/text'
import { BaseUrl } from '@/phone/core/baseUrl'
import { request, rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { readCarBaseInfo } from '@/phone/core/vehicleRecords'
import { getAllCars } from '@/phone/store/api'

const DELIVERED = 4

/**
 * Anybody can look up a VIN, so the owner's number plate and name for the vehicle are left out. Some back-ends spell the
 * status `buinessStatus`.
 */
const readFoundCar = (row: DataRecord) => ({
  car: readCarBaseInfo({ ...row, carNo: '', nickName: '' }),
  isDelivered: asNumber(row.businessStatus ?? row.buinessStatus) === DELIVERED,
})

/** Rejects when the back-end doesn't know the VIN. */
export async function findCar(carVin: string): Promise<ReturnType<typeof readFoundCar>> {
  const response = await request({ url: BaseUrl.queryAllCarByVin, method: 'POST', data: { carVin } })
  const [found] = rowsOf(readFoundCar)(response)
  if (!found) throw new Error(t('app.noCar'))
  return found
}

async function isBound(vin: string): Promise<boolean> {
  return (await getAllCars()).some(({ carVin }) => carVin === vin)
}

export async function bindCar(carVin: string): Promise<void> {
  await settle({
    name: `bind-car:${carVin}`,
    send: () => requestQuietly('POST', BaseUrl.userBindCar, { carVin }),
    isDone: () => isBound(carVin),
  })
}

export async function unbindCar(vin: string): Promise<void> {
  await settle({
    name: `unbind-car:${vin}`,
    send: () =>
      request({
        url: BaseUrl.userUnbindCar,
        method: 'POST_FORM',
        data: { vin },
        loadingText: t('app.unbinding'),
      }),
    isDone: async () => !(await isBound(vin)),
    byAnyone: true,
  })
}
