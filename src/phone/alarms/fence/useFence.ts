import { computed, shallowRef } from 'vue'
import { delay } from '@/kit/delay'
import { getPosition } from '@/kit/devices'
import { confirm, toast } from '@/kit/feedback'
import { onLoad, pressBack, useChannel, usePolling, useUntilVisible } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import type { LngLat } from '@/phone/core/geo'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { currentVehicleIds, useVehicleRecord } from '@/phone/store/useVehicleRecord'
import { checkWebServiceExpired } from '@/phone/ui/vehicle/guards'
import { getFence, saveFence } from './api'
import { useFenceCircle } from './useFenceCircle'

const POSITION_INTERVAL_MS = 10_000
const LEAVE_DELAY_MS = 1000

/** The current vehicle's fence. It is always read first, or a new one could overwrite it. */
export function useFence() {
  const untilVisible = useUntilVisible()
  const channel = useChannel<'/pages/baseInfo/setDeviceFence/setDeviceFence'>()
  const carInfo = useCarInfo()
  const fence = useVehicleRecord(({ carVin }) => getFence(carVin))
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

  const save = useAction(async () => {
    if (checkWebServiceExpired()) return
    if (fence.data?.state === false) return toast({ text: t('app.appTip156'), duration: 2000 })
    if (!circle.radiusMetres) return toast(t('app.appTip153'))
    const [centerLng, centerLat] = circle.center
    const drawn = { centerLng, centerLat, centerRadius: circle.radiusMetres, state: true }
    const { carVin } = currentVehicleIds()
    // An earlier save may have added the fence although its response was lost.
    const areaId = (fence.data ?? (await getFence(carVin)))?.areaId ?? ''
    await saveFence(carVin, { ...drawn, areaId })
    fence.data &&= { ...drawn, areaId }
    toast({ text: t('app.appTip43'), icon: 'success', duration: 2000 })
    await delay(LEAVE_DELAY_MS)
    channel.emit('saveEvent')
    await untilVisible()
    await pressBack()
  })

  /** Switches the fence as it is saved, whatever circle is on the map. */
  const changeState = useAction(async () => {
    const saved = fence.data
    if (!saved || checkWebServiceExpired()) return
    const question = { title: t('app.appTip155'), confirmText: t('Main.yes'), cancelText: t('Main.no') }
    if (saved.state && !(await confirm({ ...question, danger: true }))) return
    const switched = { ...saved, state: !saved.state }
    await saveFence(currentVehicleIds().carVin, switched)
    fence.data = switched
  })

  onLoad(() => fence.reload())
  usePolling(POSITION_INTERVAL_MS, async () => {
    const { longitude, latitude } = await getPosition()
    user.value = [longitude, latitude]
  })

  return { fence, circle, car, setMapCenter, save, changeState }
}
