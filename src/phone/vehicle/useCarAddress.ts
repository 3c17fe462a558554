/*
 * Keeps two texts for the current vehicle. The address starts as the one last saved for its carVin
 * and is replaced and saved again through setCarAddress, while the distance is computed anew when
 * the rider's or the vehicle's position changes.
 */
import { storeToRefs } from 'pinia'
import { computed, reactive, ref, watch } from 'vue'
import { permissions } from '@/kit/devices'
import { onShow } from '@/kit/pages'
import { t } from '@/kit/text'
import { distance } from '@/phone/core/geo'
import { usePositionStore } from '@/phone/store/position'
import { useVehicleStore } from '@/phone/store/vehicle'
import { useCarInfo } from '@/phone/store/useCarInfo'
import { lastShown, saveLastShown } from './lastShown'
import { distanceText } from './model'

/** The vehicle's street address and its distance from the rider. */
export function useCarAddress() {
  const rider = usePositionStore()
  const vehicle = useVehicleStore()
  const { carBaseInfo } = storeToRefs(vehicle)
  const car = useCarInfo()
  const carAddress = ref('')

  // Runs at once and on each change of vehicle, so that the address of the vehicle before doesn't
  // stay on show. Without a saved address the text is empty.
  watch(
    () => carBaseInfo.value.carVin,
    (carVin) => (carAddress.value = lastShown(carVin).carAddress ?? ''),
    { immediate: true },
  )

  function setCarAddress(address: string): void {
    carAddress.value = address
    if (carBaseInfo.value.carVin) saveLastShown(carBaseInfo.value.carVin, { carAddress: address })
  }

  /** "320 m away", or "" while either position is unknown. */
  const awayText = computed(() => {
    const { userLocation } = rider
    if (!userLocation || !car.carLocation) return ''
    const { lng, lat } = car.carLocation
    const kilometres = distance([userLocation.lng, userLocation.lat], [lng, lat])
    return t('vehicle.away', { distance: distanceText(kilometres) })
  })

  // The distance isn't worth a permission prompt.
  onShow(async () => {
    // A failed request is ignored, since the distance text can stay empty without a position.
    if (await permissions.isGranted('location')) await rider.getUserLocation().catch(() => {})
  })

  return reactive({ carAddress, setCarAddress, awayText })
}
