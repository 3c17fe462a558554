import { storeToRefs } from 'pinia'
import { ref, watch } from 'vue'
import { useHome } from '@/phone/store/home'
import { getMonthStat } from './api'
import { keepShown, lastShown } from './lastShown'

interface Figure {
  val: string | number
  unit: string
}

/** What the current vehicle was ridden this month. */
export function useMonthStat() {
  const { carBaseInfo } = storeToRefs(useHome())
  const routeStatData = ref<{ mileageThisMonth: Figure; driveTimeThisMonth: Figure }>({
    mileageThisMonth: { val: 0, unit: 'km' },
    driveTimeThisMonth: { val: 0, unit: 'h' },
  })

  function show(mileage: string, driveTime: string): void {
    const { mileageThisMonth, driveTimeThisMonth } = routeStatData.value
    mileageThisMonth.val = mileage || 0
    if (!driveTime) return
    driveTimeThisMonth.val = driveTime.replace(/h|min/g, '')
    driveTimeThisMonth.unit = driveTime.replace(/[\d.]+/g, '') || driveTimeThisMonth.unit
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
    const { mileageThisMonth = '', driveTimeThisMonth = '0' } = lastShown(carBaseInfo.value.carVin)
    show(mileageThisMonth, driveTimeThisMonth)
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
