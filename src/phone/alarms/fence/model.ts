import { flag, number, record, text } from '@/kit/fields'

export const readFence = record({
  areaId: text,
  centerLng: number,
  centerLat: number,
  /** In metres. */
  centerRadius: number,
  /** Whether it is on. */
  state: flag,
})
export type FenceData = ReturnType<typeof readFence>

/** A map zoom, and the radius in kilometres above which it is needed. */
const ZOOMS = [
  [8.5, 35],
  [9, 17],
  [10, 8.5],
  [11, 4.25],
  [12, 2],
  [13, 1],
] as const

/** The zoom at which a circle of this radius fits the map. */
export function mapSetZoom(radiusKm: number): number {
  return ZOOMS.find(([, aboveKm]) => radiusKm > aboveKm)?.[0] ?? (radiusKm >= 0.5 ? 14 : 15)
}
