/*
 * Reads raw shops into typed records and derives their map position.
 */
import { optionalNumber, record, text } from '@/kit/fields'
import type { LngLat } from '@/phone/core/geo'

export type ShopRecord = ReturnType<typeof readShop>
export const readShop = record({
  id: text,
  name: text,
  address: text,
  img: text,
  phoneNumer: text,
  businessStartHour: text,
  businessEndHour: text,
  /** In gcj02. */
  lng: optionalNumber,
  lat: optionalNumber,
})

/**
 * A coordinate of 0 counts as missing: `lng` 0 with `lat` 51.5 gives undefined.
 */
export const positionOf = ({ lng, lat }: ShopRecord): LngLat | undefined =>
  lng && lat ? [lng, lat] : undefined
