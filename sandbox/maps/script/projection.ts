/*
 * Converts between longitude and latitude, the map's Web Mercator units and metres on a town plan
 * whose origin is the city's centre.
 */
import type { Coordinate } from 'ol/coordinate'
import { toLonLat } from 'ol/proj'
import { fromEPSG4326 } from 'ol/proj/epsg3857'
import type { LngLat } from '@/phone/core/geo'
import type { Place } from '@/phone/map/provider'
import type { Point, Position } from '../../world/town/geometry'

const METRES_PER_DEGREE = 111_320

/** Every city uses the same town plan, placed around its own centre. */
export function cityPlan(centre: Position) {
  // Degrees of longitude shrink towards the poles: at latitude 60 one is 55,660 metres wide, half
  // of that at the equator.
  const width = METRES_PER_DEGREE * Math.cos((centre.lat * Math.PI) / 180)
  return {
    toMap: ([x, y]: Point): Coordinate =>
      fromEPSG4326([centre.lng + x / width, centre.lat + y / METRES_PER_DEGREE]),
    fromMap(coordinate: Coordinate): Point {
      const { lng, lat } = toPlace(coordinate)
      return [(lng - centre.lng) * width, (lat - centre.lat) * METRES_PER_DEGREE]
    },
  }
}

export function toCoordinate(place: LngLat | Place): Coordinate {
  // The parts of a pair may be strings, hence Number.
  return fromEPSG4326('lng' in place ? [place.lng, place.lat] : [Number(place[0]), Number(place[1])])
}

export function toPlace(coordinate: Coordinate): Place {
  const [lng = 0, lat = 0] = toLonLat(coordinate)
  // Six decimals are steps of about 11 centimetres.
  return { lng: Number(lng.toFixed(6)), lat: Number(lat.toFixed(6)) }
}

/** Map units per metre at that latitude. */
export function stretch({ lat }: Place): number {
  return 1 / Math.cos((lat * Math.PI) / 180)
}
