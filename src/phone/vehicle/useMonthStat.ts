import { storeToRefs } from 'pinia'
import { ref, watch } from 'vue'
import { useVehicleStore } from '@/phone/store/vehicle'
import { getMonthStat } from './api'
import { keepShown, lastShown } from './lastShown'

export interface Figure {
  val: string | number
  unit: string
}

/** Until the back-end has told: no distance is not the same as an unknown one. */
const UNKNOWN = '--'

const unknownFigures = (): Record<'mileageThisMonth' | 'driveTimeThisMonth', Figure> => ({
  mileageThisMonth: { val: UNKNOWN, unit: 'km' },
  driveTimeThisMonth: { val: UNKNOWN, unit: 'h' },
})

/** What the current vehicle was ridden this month. */
export function useMonthStat() {
  const { carBaseInfo } = storeToRefs(useVehicleStore())
  const routeStatData = ref(unknownFigures())

  function show(mileage: string, driveTime: string): void {
    const { mileageThisMonth, driveTimeThisMonth } = routeStatData.value
    mileageThisMonth.val = mileage || 0
    if (driveTime) {
      driveTimeThisMonth.val = driveTime.replace(/h|min/g, '')
      driveTimeThisMonth.unit = driveTime.replace(/[\d.]+/g, '') || driveTimeThisMonth.unit
    } else if (driveTimeThisMonth.val === UNKNOWN) driveTimeThisMonth.val = 0
  }

  async function queryRouteStat(): Promise<void> {
    const { carVin } = carBaseInfo.value
    if (!carVin) {
      routeStatData.value.mileageThisMonth.val = 0
      routeStatData.value.driveTimeThisMonth.val = 0
      throw new Error('There is no vehicle.')
    }
    const { mileageThisMonth, driveTimeThisMonth } = await getMonthStat(carVin)
    if (carVin !== carBaseInfo.value.carVin) return
    show(mileageThisMonth, driveTimeThisMonth)
    keepShown(carVin, { mileageThisMonth, driveTimeThisMonth })
  }

  function showLast(): void {
    const { mileageThisMonth, driveTimeThisMonth = '' } = lastShown(carBaseInfo.value.carVin)
    routeStatData.value = unknownFigures()
    if (mileageThisMonth !== undefined) show(mileageThisMonth, driveTimeThisMonth)
  }

  showLast()
  watch(
    () => carBaseInfo.value.carVin,
    () => {
      showLast()
      queryRouteStat().catch(() => {})
    },
  )

  return { routeStatData, queryRouteStat }
}
