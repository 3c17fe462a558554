import { computed, reactive, type Ref, ref, shallowRef, watch, watchEffect } from 'vue'
import type { LngLat } from '@/phone/core/geo'
import type { MapView } from '@/phone/map'
import { type FenceData, mapSetZoom } from './model'

const DEFAULT_CENTER: LngLat = [116.397655, 39.909187]
const DEFAULT_RADIUS_KM = 10

interface Surroundings {
  /** Null without a saved fence; undefined until that is known. */
  fence: () => FenceData | null | undefined
  car: Readonly<Ref<LngLat | undefined>>
  user: Readonly<Ref<LngLat | undefined>>
}

/** The circle that the rider draws, and the map view that shows it. */
export function useFenceCircle({ fence, car, user }: Surroundings) {
  const center = shallowRef(DEFAULT_CENTER)
  const radiusKm = ref(DEFAULT_RADIUS_KM)
  const view = shallowRef<MapView>(wholeCircle())
  /** A new circle starts on the vehicle and then on the phone. What the rider has drawn stays, whatever comes. */
  let placedBy: 'nobody' | 'vehicle' | 'phone' | 'fence' | 'rider' = 'nobody'

  function wholeCircle(): MapView {
    return { center: center.value, zoom: mapSetZoom(radiusKm.value) }
  }

  function startAt(place: LngLat, by: 'vehicle' | 'phone' | 'fence'): void {
    placedBy = by
    center.value = place
    view.value = wholeCircle()
  }

  /** For another vehicle, whose fence has yet to come. */
  function restart(): void {
    placedBy = 'nobody'
    center.value = DEFAULT_CENTER
    radiusKm.value = DEFAULT_RADIUS_KM
    view.value = wholeCircle()
  }

  /** The map keeps its zoom: riders zoom in to find the spot. */
  function moveTo(place: LngLat): void {
    placedBy = 'rider'
    center.value = place
    view.value = { center: place }
  }

  function resize(kilometres: number): void {
    if (placedBy !== 'nobody') placedBy = 'rider'
    radiusKm.value = Math.round(kilometres * 10) / 10
    view.value = { ...wholeCircle(), animated: true }
  }

  // Only another place or size moves the map, which the rider may have dragged elsewhere.
  watch(
    [() => fence()?.centerLng, () => fence()?.centerLat, () => fence()?.centerRadius],
    () => {
      const saved = fence()
      if (!saved || placedBy === 'rider') return
      radiusKm.value = saved.centerRadius / 1000
      startAt([saved.centerLng, saved.centerLat], 'fence')
    },
    { immediate: true },
  )
  watchEffect(() => {
    if (fence() !== null || !['nobody', 'vehicle'].includes(placedBy)) return
    if (user.value) startAt(user.value, 'phone')
    else if (car.value && placedBy === 'nobody') startAt(car.value, 'vehicle')
  })

  return reactive({
    center,
    radiusKm,
    radiusMetres: computed(() => Math.round(radiusKm.value * 1000)),
    view,
    moveTo,
    resize,
    restart,
  })
}
