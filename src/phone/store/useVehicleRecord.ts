import { watch } from 'vue'
import { type LoadedRecord, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { POLLING_PERIOD_MS } from './polling'
import { useVehicleStore } from './vehicle'

export interface VehicleIds {
  carVin: string
  carUuid: string
  terminalId: string
}

/** Why a page about the current vehicle shows nothing. */
export class NoVehicle extends Error {
  override message = t('car.bindFirst')
}

/** `useRecord` for a page about the current vehicle. After a reload of the app, it waits until that is known. */
export function useVehicleRecord<Data>(
  load: (car: VehicleIds) => Promise<Data>,
  options: { quiet?: boolean } = {},
): LoadedRecord<Data> {
  const vehicle = useVehicleStore()

  const record = useRecord(async () => {
    if (!vehicle.carBaseInfo.carVin) await vehicle.getCurrCarInfo({ maxAgeMs: POLLING_PERIOD_MS })
    const ids = currentVehicleIds()
    if (!ids.carVin) throw new NoVehicle()
    return load(ids)
  }, options)

  watch(() => vehicle.carBaseInfo.carVin, record.restart)
  return record
}

/** All are "" without a vehicle. */
export function currentVehicleIds(): VehicleIds {
  const { carVin = '', carUuid = '', terminalId = '' } = useVehicleStore().carBaseInfo
  return { carVin, carUuid, terminalId }
}

/**
 * For an action that asks the rider first, or waits: take the vehicle's ids before, and pass them here afterwards. The
 * current vehicle may be another one by then, and must not get what was meant for the first.
 */
export function requireSameVehicle(car: VehicleIds): void {
  if (!isCurrentVehicle(car)) throw new Error(t('car.switched'))
}

/** After a response: whether the page still shows the vehicle that it is about. */
export const isCurrentVehicle = ({ carVin }: VehicleIds): boolean => currentVehicleIds().carVin === carVin
