/*
 * Puts a marker on the drawn map and routes its moves through `glide`.
 */
import type { LngLat } from '@/phone/core/geo'
import type { DrawnMap } from './drawnMap'
import { glide } from './glide'
import type { Marker, MarkerOptions } from './provider'

export interface PlacedMarker {
  marker: Marker
  glideTo(position: LngLat): void
  remove(): void
}

/** Adds a marker to the map. In a template, `MapMarker` does this. */
export function placeMarker({ maps, map }: DrawnMap, options: MarkerOptions): PlacedMarker {
  const marker = new maps.Marker(options)
  const { to: glideTo, stop } = glide(
    (position) => marker.setPosition(position),
    () => map.getZoom(),
  )
  // With no earlier position to glide from, this sets the place at once, before the marker is
  // added.
  glideTo(options.position)
  map.add(marker)
  return {
    marker,
    glideTo,
    // Stopping first keeps a pending frame from moving a removed marker.
    remove() {
      stop()
      marker.setMap(null)
    },
  }
}
