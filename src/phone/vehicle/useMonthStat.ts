/*
 * Loads the month's figures for the current vehicle and saves them together with their month.
 * While nothing is loaded, the figures saved earlier in the same month take their place. Polling
 * repeats a load only after a failure, and a change of vehicle starts over.
 */
import dayjs from 'dayjs'
import { computed, reactive, watch } from 'vue'
import { usePolling } from '@/kit/pages'
import { serviceClock } from '@/kit/serviceTime'
import { useRecord } from '@/kit/state'
import { POLLING_PERIOD_MS } from '@/phone/store/polling'
import { useVehicleStore } from '@/phone/store/vehicle'
import { getMonthStat } from './api'
import { lastShown, saveLastShown } from './lastShown'
import { monthFigures, type MonthStat } from './model'

/** How far and how long the current vehicle was ridden this month. */
export function useMonthStat() {
  const vehicle = useVehicleStore()
  const stat = useRecord(load, { quiet: true })
  const routeStatData = computed(() => monthFigures(stat.data ?? cached(vehicle.carBaseInfo.carVin)))

  async function load(): Promise<MonthStat | undefined> {
    const { carVin } = vehicle.carBaseInfo
    if (!carVin) return undefined
    const loaded = await getMonthStat(carVin)
    if (!loaded) return cached(carVin)
    // An empty drive time falls back to the one saved this month, if there is one.
    loaded.driveTimeThisMonth ||= cached(carVin)?.driveTimeThisMonth ?? ''
    // Saved only if the vehicle is still the current one after the request.
    if (carVin === vehicle.carBaseInfo.carVin) saveLastShown(carVin, { ...loaded, month: thisMonth() })
    return loaded
  }

  watch(() => vehicle.carBaseInfo.carVin, stat.restart)
  usePolling(POLLING_PERIOD_MS, () => stat.failure !== undefined && stat.reload())

  return reactive({ routeStatData, queryRouteStat: stat.reload })
}

const thisMonth = () => dayjs(serviceClock()).format('YYYY-MM')

/**
 * Figures from another month count as missing: those saved in May are ignored from June on, by the
 * service's clock.
 */
function cached(carVin?: string): MonthStat | undefined {
  const { mileageThisMonth, driveTimeThisMonth = '', month } = lastShown(carVin)
  if (mileageThisMonth === undefined || month !== thisMonth()) return undefined
  return { mileageThisMonth, driveTimeThisMonth }
}
