import { ref, watch } from 'vue'
import { toast } from '@/kit/feedback'
import { usePagedList } from '@/kit/lists'
import { trackLogin } from '@/kit/login'
import { useAction, useLatest } from '@/kit/state'
import { t } from '@/kit/text'
import type { CarBaseInfo } from '@/phone/core/vehicleRecords'
import {
  buildCurrentCarWidgetSnapshot,
  clearWidgetCache,
  updateCurrentCarWidget,
  updateCurrentCarWidgetDefault,
  WIDGET_STATE,
} from '@/phone/core/widget'
import { getCars, getFirstCar, markCurrentCar } from '@/phone/store/api'
import { useVehicleStore } from '@/phone/store/vehicle'

/** The rider's vehicles. Keeps one of them current, in the store and on the widget. */
export function useGarage() {
  const vehicle = useVehicleStore()
  /** Made current on this page. */
  let currentVin: string | undefined
  const cars = usePagedList(
    async (page, size) => {
      const vinBefore = currentVin
      const answer = await getCars({ pageNum: page, pageSize: size })
      // Asked for before the switch, the list still marks the previous vehicle.
      if (currentVin !== vinBefore) markCurrent(answer.rows, currentVin)
      return answer
    },
    { size: 10 },
  )
  const latestCheck = useLatest()
  /** The vehicle that is being made current. */
  const switchingVin = ref<string>()

  /** A tap takes the place of the switch that is under way, which the list itself may have begun. */
  async function switchTo(car: CarBaseInfo, isChosen = true): Promise<void> {
    latestCheck.cancel()
    switchingVin.value = car.carVin
    await sendSwitch(car, isChosen, trackLogin())
    if (isWanted(car)) switchingVin.value = undefined
  }

  const isWanted = ({ carVin }: CarBaseInfo): boolean => carVin === switchingVin.value

  const sendSwitch = useAction(
    async (car: CarBaseInfo, isChosen: boolean, isSameLogin: () => boolean) => {
      if (!isWanted(car) || !isSameLogin()) return
      try {
        await markCurrentCar(car.carVin ?? '')
      } catch (reason) {
        if (!isWanted(car)) return
        // What the list itself has begun would begin again with it, and so on for ever.
        if (isChosen) readCurrent()
        throw reason
      }
      // Whoever logs in on this phone next has vehicles of their own.
      if (!isWanted(car) || !isSameLogin()) return
      toast({ text: t('garage.switched'), icon: 'success', duration: 2000 })
      currentVin = car.carVin
      markCurrent(cars.rows, currentVin)
      // The switch stands even if the details don't come: the vehicle tab asks for them again.
      vehicle.updateCurrCarInfo(car).catch(() => {})
      showOnWidget(car)
    },
    { inTurn: true },
  )

  /**
   * Without an answer, either vehicle may be the current one. A refused one may have been unbound on another phone. Both
   * look-ups are repeated until they succeed.
   */
  function readCurrent(): void {
    vehicle.getCurrCarInfo().catch(() => {})
    void cars.reload()
  }

  function markCurrent(rows: CarBaseInfo[], vin?: string): void {
    for (const row of rows) row.userCarUseState = row.carVin === vin ? 1 : 0
  }

  /** After the current vehicle was unbound, the first of the rest takes its place. */
  async function ensureCurrent([first]: CarBaseInfo[]): Promise<void> {
    const isLatest = latestCheck.start()
    if (!first) return forgetVehicle()
    if (switchingVin.value) return
    const current = await getFirstCar({ userCarUseState: 1 }).catch(() => null)
    if (current === null || !isLatest()) return
    // It may have become current only after the list was asked for, as a rider's first vehicle does.
    if (current) markCurrent(cars.rows, current.carVin)
    else await switchTo(first, false)
  }

  function forgetVehicle(): void {
    vehicle.resetAppData()
    clearWidgetCache()
    updateCurrentCarWidgetDefault(WIDGET_STATE.NO_CAR)
  }

  watch(
    () => cars.rows,
    (rows) => cars.page === 1 && ensureCurrent(rows),
  )
  // The one that is marked may have been unbound on another phone.
  watch(
    () => vehicle.carBaseInfo.carVin,
    (carVin) => {
      const marked = cars.rows.find(({ userCarUseState }) => userCarUseState === 1)
      if (marked && marked.carVin !== carVin) void cars.reload()
    },
  )

  return { cars, switchTo, switchingVin }
}

function showOnWidget(car: CarBaseInfo): void {
  const options = { state: WIDGET_STATE.READY, nickname: car.nickName || car.carModelName || '' }
  const snapshot = buildCurrentCarWidgetSnapshot({ baseInfo: car, realData: {}, modelConfig: {}, options })
  clearWidgetCache()
  updateCurrentCarWidget(snapshot, { force: true })
}
