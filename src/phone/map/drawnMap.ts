import type { InjectionKey, ShallowRef } from 'vue'
import type { LngLat } from '@/phone/core/geo'
import type { MapInterface, ProviderMap } from './provider'

/** The drawn map, provided to the components inside `WebMap`. */
export interface DrawnMap {
  maps: MapInterface
  map: ProviderMap
}

export const DRAWN_MAP: InjectionKey<Readonly<ShallowRef<DrawnMap | undefined>>> = Symbol('map')

/** The part of the map to show. Every new object is applied, even if it equals the last. */
export interface MapView {
  center?: LngLat
  zoom?: number
  /** Fits the view to everything on the map. */
  fitView?: FitView
  /** Glides to the zoom. */
  animated?: boolean
}

/** The margins are top, right, bottom and left, in px. */
export type FitView = [immediately: boolean, margins: [number, number, number, number], maxZoom: number]

/** A picture that stands on the map. */
export interface MapMarkerSpec {
  lng: number | string
  lat: number | string
  icon: string
  width: number
  height: number
  anchor?: 'center' | 'bottom-center'
  offset?: [x: number, y: number]
  zIndex?: number
  /** Degrees from north. */
  angle?: number
}
