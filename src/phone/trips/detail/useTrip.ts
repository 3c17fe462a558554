import { computed, shallowRef, watch } from 'vue'
import { useChannel, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { getTripsOfDay } from '../api'
import type { TripHandOver } from '../model'
import { useTripVehicle } from '../useTripVehicle'

/** The trip that a list handed over. After a reload it is looked up among the trips of its day. */
export function useTrip() {
  const { id, day } = usePage().query
  const { vin, vehicle } = useTripVehicle()
  const handedOver = shallowRef<TripHandOver>()
  const tripsOfDay = useRecord(async () => (vin.value && day ? getTripsOfDay(vin.value, day) : []))

  const trip = computed((): TripHandOver | undefined => {
    const fenceData = tripsOfDay.data?.find((entry) => entry.id === id)
    return handedOver.value ?? (fenceData && { ...vehicle.value, fenceData })
  })

  useChannel<'/pages/baseInfo/itineraryDetails/itineraryDetails'>().once(
    'transmitData',
    (data) => (handedOver.value = data),
  )
  if (!handedOver.value) watch(vin, tripsOfDay.restart, { immediate: true })

  return { trip, tripsOfDay }
}
