import { storeToRefs } from 'pinia'
import { computed, ref, watch } from 'vue'
import { permissions } from '@/kit/devices'
import { onShow } from '@/kit/pages'
import { t } from '@/kit/text'
import { distance } from '@/phone/core/geo'
import { usePositionStore } from '@/phone/store/position'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { keepShown, lastShown } from './lastShown'

/** Where the vehicle is, in words. */
export function useCarAddress() {
  const rider = usePositionStore()
  const vehicle = useVehicleStore()
  const { carBaseInfo } = storeToRefs(vehicle)
  const { carLocation } = useCarInfo()
  const carAddress = ref('')

  watch(
    () => carBaseInfo.value.carVin,
    (carVin) => (carAddress.value = lastShown(carVin).carAddress ?? ''),
    { immediate: true },
  )

  function setCarAddress(address: string): void {
    carAddress.value = address
    if (carBaseInfo.value.carVin) keepShown(carBaseInfo.value.carVin, { carAddress: address })
  }

  /** "320 m away", or "" while one of both places isn't known. */
  const awayText = computed(() => {
    const { userLocation } = rider
    if (!userLocation || !carLocation.value) return ''
    const { lng, lat } = carLocation.value
    const kilometres = distance([userLocation.lng, userLocation.lat], [lng, lat])
    const away =
      kilometres < 1
        ? t('vehicle.metres', { n: Math.round(kilometres * 100) * 10 })
        : t('vehicle.kilometres', { n: kilometres.toFixed(kilometres < 10 ? 1 : 0) })
    return t('vehicle.away', { distance: away })
  })

  /** Nobody is asked for their position just to read a distance. */
  onShow(async () => {
    if (await permissions.isGranted('location')) await rider.getUserLocation().catch(() => {})
  })

  return { carAddress, setCarAddress, awayText }
}
