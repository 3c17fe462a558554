import type { InjectionKey, ShallowRef } from 'vue'
import type { LngLat } from '@/phone/core/geo'
import type { MapInterface, ProviderMap } from './provider'

/** The map around a component that lies on it, once it is drawn. */
export interface DrawnMap {
  maps: MapInterface
  map: ProviderMap
}

export const DRAWN_MAP: InjectionKey<Readonly<ShallowRef<DrawnMap | undefined>>> = Symbol('map')

/** What a map is to show. Every new record is applied, also when it says the same again. */
export interface MapView {
  center?: LngLat
  zoom?: number
  /** Shows everything on the map: at once or gliding, margins, and the greatest zoom. */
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
