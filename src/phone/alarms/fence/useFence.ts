import { computed, shallowRef, watch } from 'vue'
import { delay } from '@/kit/delay'
import { getPosition } from '@/kit/devices'
import { confirm, loadingHider, showLoading, toast } from '@/kit/feedback'
import { onShow, pressBack, useChannel, usePolling } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import type { LngLat } from '@/phone/core/geo'
import { useCarInfo } from '@/phone/store/useCarInfo'
import {
  currentVehicleIds,
  isCurrentVehicle,
  requireSameVehicle,
  useVehicleRecord,
  type VehicleIds,
} from '@/phone/store/useVehicleRecord'
import { checkWebServiceExpired } from '@/phone/ui/vehicle/guards'
import { getFence, saveFence } from './api'
import type { FenceData } from './model'
import { useFenceCircle } from './useFenceCircle'

const POSITION_INTERVAL_MS = 10_000
const LEAVE_DELAY_MS = 1000

/** The current vehicle's fence. It is always read first, or a new one could overwrite it. */
export function useFence() {
  const channel = useChannel<'/pages/baseInfo/setDeviceFence/setDeviceFence'>()
  const carInfo = useCarInfo()
  const fence = useVehicleRecord(({ carVin }) => getFence(carVin), { quiet: true })
  const car = computed<LngLat | undefined>(() => {
    const place = carInfo.isWebServiceExpired ? null : carInfo.carLocation
    return place ? [place.lng, place.lat] : undefined
  })
  const user = shallowRef<LngLat>()
  const circle = useFenceCircle({ fence: () => fence.data, car, user })

  function setMapCenter(on: 'device' | 'user'): void {
    const place = on === 'user' ? user.value : car.value
    if (place) circle.moveTo(place)
    else toast({ text: t(on === 'user' ? 'app.appTip83' : 'tip.tip528'), duration: 3000 })
  }

  /** Whatever becomes of the answer, the stored fence is read again, until that succeeds. */
  async function store(vehicle: VehicleIds, changed: FenceData): Promise<void> {
    requireSameVehicle(vehicle)
    try {
      await saveFence(vehicle.carVin, changed)
      if (fence.data && isCurrentVehicle(vehicle)) fence.data = changed
    } finally {
      void fence.reload()
    }
  }

  const save = useAction(async () => {
    const vehicle = currentVehicleIds()
    if (checkWebServiceExpired()) return
    if (fence.data?.state === false) return toast({ text: t('app.appTip156'), duration: 2000 })
    if (!circle.radiusMetres) return toast(t('app.appTip153'))
    // A position that comes only now must not move what the rider has confirmed.
    circle.moveTo(circle.center)
    // An earlier save may have added the fence although its response was lost.
    const areaId = (fence.data ?? (await getFence(vehicle.carVin)))?.areaId ?? ''
    // Only read now, since the rider may have drawn on meanwhile.
    const [centerLng, centerLat] = circle.center
    await store(vehicle, { areaId, centerLng, centerLat, centerRadius: circle.radiusMetres, state: true })
    toast({ text: t('app.appTip43'), icon: 'success', duration: 2000 })
    await delay(LEAVE_DELAY_MS)
    channel.emit('saveEvent')
    return pressBack
  })

  /** Switches the fence as it is saved, whatever circle is on the map. */
  const changeState = useAction(async () => {
    const vehicle = currentVehicleIds()
    const saved = fence.data
    // After saving, the page is about to close, and its question with it.
    if (!saved || save.isBusy || checkWebServiceExpired()) return
    const question = { title: t('app.appTip155'), confirmText: t('Main.yes'), cancelText: t('Main.no') }
    if (saved.state && !(await confirm({ ...question, danger: true }))) return
    // It may have been moved on another phone.
    showLoading(t('app.loading'), { mask: true })
    const latest = (await getFence(vehicle.carVin).finally(loadingHider())) ?? saved
    await store(vehicle, { ...latest, state: !saved.state })
  })

  watch(() => currentVehicleIds().carVin, circle.restart)
  onShow(() => fence.reload())
  usePolling(POSITION_INTERVAL_MS, async () => {
    const { longitude, latitude } = await getPosition()
    user.value = [longitude, latitude]
  })

  return { fence, circle, car, setMapCenter, save, changeState }
}
