import { computed, type Ref, shallowRef, watch } from 'vue'
import type { LngLat } from '@/phone/core/geo'
import type { MapMarkerSpec, MapView } from './drawnMap'
import carPin from './pictures/carPin.svg'
import rider from './pictures/rider.svg'
import riderWithHeading from './pictures/riderWithHeading.svg'

export type PartyView = 'car' | 'user' | 'user_car'

interface Spot {
  lng: string
  lat: string
}

const NEXT_VIEW: Record<PartyView, PartyView> = { car: 'user', user: 'user_car', user_car: 'car' }

const CLOSE_ZOOM = 17
const CAR_WIDTH_PX = 36

interface Parties {
  carVin: Ref<string | undefined>
  /** "120.17,30.25", or "" while it isn't known. */
  carLocationLnglatStr: Ref<string>
  userLocationLnglatStr: Ref<string>
  /** Undefined without a compass. */
  userDirection: Ref<number | undefined>
  carImgBase64: Ref<string>
  /** Width to height. */
  carImgWhRatio: Ref<number>
}

/** The vehicle and the rider on one map, and which of them it shows. */
export function usePositionMap(parties: Parties) {
  const car = computed(() => spotOf(parties.carLocationLnglatStr.value))
  const user = computed(() => spotOf(parties.userLocationLnglatStr.value))
  const currentView = shallowRef<PartyView | ''>('')
  const nextView = computed(() => currentView.value && NEXT_VIEW[currentView.value])
  const view = shallowRef<MapView>({ zoom: CLOSE_ZOOM })

  const carM = computed(() => car.value && carMarkers(car.value, parties))
  const userM = computed(
    () =>
      user.value && {
        type: 'user' as const,
        marker: { ...user.value, ...riderMark(parties.userDirection.value) },
      },
  )

  let shownVin = parties.carVin.value

  /** Without a position there is nothing to show, and the first one that comes still opens the map. */
  function changeView(): void {
    if (!car.value && !user.value) return
    currentView.value = nextView.value || (car.value ? 'car' : 'user')
    showView()
  }

  function showView(): void {
    const both = car.value && user.value
    if (currentView.value === 'user_car' && both) {
      view.value = { fitView: [true, [100, 100, 200, 100], CLOSE_ZOOM] }
      return
    }
    const shown = currentView.value === 'car' ? (car.value ?? user.value) : user.value
    if (shown) view.value = { center: lngLat(shown), zoom: CLOSE_ZOOM }
  }

  // The first position that is known opens the map; later ones only move the markers, unless another vehicle is current.
  watch(
    [car, user],
    () => {
      const isOtherCar = car.value !== null && shownVin !== parties.carVin.value
      if (car.value) shownVin = parties.carVin.value
      if (!currentView.value) changeView()
      else if (isOtherCar && currentView.value !== 'user') showView()
    },
    { immediate: true },
  )

  return { car, user, carM, userM, currentView, nextView, view, changeView }
}

const riderMark = (angle?: number) =>
  ({
    icon: angle === undefined ? rider : riderWithHeading,
    width: 80,
    height: 80,
    anchor: 'center',
    zIndex: 22,
    angle,
  }) as const

/** The pin, and the vehicle's picture in its head. */
function carMarkers(car: Spot, { carImgBase64, carImgWhRatio }: Parties) {
  const height = CAR_WIDTH_PX / carImgWhRatio.value
  const markerBg: MapMarkerSpec = {
    ...car,
    icon: carPin,
    width: 48,
    height: 68,
    anchor: 'bottom-center',
    offset: [0, 9],
    zIndex: 22,
  }
  const markerCar: MapMarkerSpec = {
    ...car,
    icon: carImgBase64.value,
    width: CAR_WIDTH_PX,
    height,
    anchor: 'bottom-center',
    offset: [0, height / 2 - 35],
    zIndex: 22,
  }
  return { type: 'car' as const, markerBg, markerCar }
}

function spotOf(lnglatStr: string): Spot | null {
  const [lng, lat] = lnglatStr.split(',')
  return lng && lat ? { lng, lat } : null
}

function lngLat({ lng, lat }: Spot): LngLat {
  return [Number(lng), Number(lat)]
}
