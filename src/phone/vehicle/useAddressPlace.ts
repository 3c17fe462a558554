import { shallowRef, watch } from 'vue'
import { usePageTimer } from '@/kit/pages'
import { distance } from '@/phone/core/geo'

type Place = { lng: number; lat: number } | null

const STEP_KM = 0.05
const REST_MS = 5000

/** The place to ask the address of: on the road a new one every fifty metres, at rest the exact one. */
export function useAddressPlace(vehiclePlace: () => Place) {
  const place = shallowRef(vehiclePlace())
  const { after } = usePageTimer()
  let stopWaiting = () => {}

  function update(): void {
    stopWaiting()
    const [from, to] = [place.value, vehiclePlace()]
    const isNear = from && to && distance([from.lng, from.lat], [to.lng, to.lat]) < STEP_KM
    if (isNear) stopWaiting = after(REST_MS, () => (place.value = to))
    else place.value = to
  }

  watch([() => vehiclePlace()?.lng, () => vehiclePlace()?.lat], update)
  return place
}
