/*
 * Turns loosely typed place data into a `Place` with numeric coordinates, and builds the addresses
 * of the map service's pages. A picker message goes through `pickedPlace` into `readPlace`.
 */
import { asRecord, asText } from '@/kit/data'
import { mapKey, mapPages } from '@/community/core/appConfig'

/** In gcj02. */
export interface Place {
  name: string
  address: string
  latitude: number
  longitude: number
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/choose-location': { sends: { chosen: [Place] } }
  }
}

/** Undefined without a position on the globe. */
export function readPlace(fields: Partial<Record<keyof Place, unknown>>): Place | undefined {
  const latitude = parseFloat(asText(fields.latitude))
  const longitude = parseFloat(asText(fields.longitude))
  // Text that isn't a number parses to NaN, which fails both comparisons, so the negated test
  // rejects it just like a latitude of 91.
  if (!(Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180)) return undefined
  return { name: asText(fields.name), address: asText(fields.address), latitude, longitude }
}

/** The place in a message of the map service's picker. */
export const pickedPlace = (message: unknown): Place | undefined =>
  readPlace(asRecord(asRecord(message).place))

export type MapTool = 'picker' | 'marker'

export function mapAddress(tool: MapTool, place?: Place): string {
  const query = new URLSearchParams({ key: mapKey })
  // Latitude goes first, and the comma gets encoded: 30.5 and 114.3 become `coord=30.5%2C114.3`.
  if (place) query.set('coord', `${place.latitude},${place.longitude}`)
  return `${mapPages}/${tool}?${query.toString()}`
}
