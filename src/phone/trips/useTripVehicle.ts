/*
 * Settles which vehicle a trip page is about and opens single trips for it. The opener's payload
 * lands in `handedOver`; until it arrives, the computed values follow the vehicle store.
 * `openTrip` passes the same vehicle on to the detail page.
 */
import { computed, shallowRef } from 'vue'
import { useChannel } from '@/kit/pages'
import { UserUtil } from '@/phone/core/http'
import { open } from '@/phone/core/routes'
import { type CarVinPayload, carVinPayload } from '@/phone/store/handOver'
import { useVehicleStore } from '@/phone/store/vehicle'
import type { TripRecord } from './model'

/** The vehicle that the opener handed over; after a reload, the current one. */
export function useTripVehicle(message: 'getCarVin' | 'getCarUuid' = 'getCarVin') {
  const store = useVehicleStore()
  const handedOver = shallowRef<CarVinPayload & { date?: string }>()
  useChannel().on(message, (payload: CarVinPayload) => (handedOver.value = payload))

  const vehicle = computed(() => handedOver.value ?? carVinPayload(store.carBaseInfo))
  const vin = computed(() => vehicle.value.carVin ?? '')
  /** The day that the opener wants to be shown. */
  const date = computed(() => handedOver.value?.date)

  async function openTrip(fenceData: TripRecord, onUpdated: () => void): Promise<void> {
    // Without a login no page opens and `onUpdated` is never registered.
    if (!UserUtil.isLogin(true)) return
    const { carVin, terminalId } = vehicle.value
    // The query carries only the id and the first ten characters of the begin time: "2024-05-01
    // 08:30" would give "2024-05-01". The full record travels in the message.
    const detail = await open('/pages/baseInfo/itineraryDetails/itineraryDetails', {
      query: { id: fenceData.id, day: fenceData.beginTimeStr.slice(0, 10) },
      messages: { transmitData: { fenceData, carVin, terminalId } },
    })
    detail.on('updated', onUpdated)
  }

  return { vehicle, vin, date, openTrip }
}
