import { asNumber, asRecords, asText } from '@/kit/data'
import { given } from '@/kit/fields'
import type { LngLat } from '@/phone/core/geo'
import { clockOf } from '../calendar'

export interface TrackPoint {
  lng: number
  lat: number
  /** In km/h; NaN when unknown. */
  speed: number
  /** In revolutions per minute; NaN when unknown. */
  rev: number
  dataTimeStr: string
  maxSpeedFlag: boolean
}

/** The points in time order; the back-end sends the last one first. */
export function readTrack(listPoint: unknown): TrackPoint[] {
  return asRecords(listPoint)
    .reverse()
    .map((point) => {
      const maxSpeedFlag = given(point.maxSpeedFlag)
      return {
        lng: asNumber(point.lng),
        lat: asNumber(point.lat),
        speed: asNumber(maxSpeedFlag ? (point.maxSpeed ?? point.speed) : point.speed, NaN),
        rev: parseFloat(asText(point.rev)),
        dataTimeStr: asText(point.dataTimeStr),
        maxSpeedFlag,
      }
    })
}

/** The last flagged point, or the first point when none is flagged. */
export function topSpeedPoint(points: TrackPoint[]): TrackPoint | undefined {
  return points.findLast(({ maxSpeedFlag }) => maxSpeedFlag) ?? points[0]
}

/** From fast to slow, each with the speed in km/h at which it begins. */
export const SPEED_COLORS = [
  { color: '#FA281B', from: 60 },
  { color: '#FFC200', from: 42 },
  { color: '#08C23D', from: 24 },
  { color: '#0B73F9', from: -Infinity },
]

/** A track is coloured in at most this many stretches, however many points it has. */
const MAX_STRETCHES = 160

export interface SpeedRun {
  color: string
  path: LngLat[]
}

/** Cuts a track into runs of one colour. Each run begins at the last point of the one before. */
export function speedRuns(points: TrackPoint[]): SpeedRun[] {
  const size = Math.ceil(points.length / MAX_STRETCHES)
  const runs: SpeedRun[] = []
  for (let start = 0; start < points.length; start += size) {
    const stretch = points.slice(start, start + size)
    const mean = stretch.reduce((sum, { speed }) => sum + (speed || 0), 0) / stretch.length
    const color = SPEED_COLORS.find(({ from }) => mean >= from)?.color ?? ''
    const path = stretch.map(({ lng, lat }): LngLat => [lng, lat])
    const last = runs.at(-1)
    if (last?.color === color) last.path.push(...path)
    else runs.push({ color, path: [...(last?.path.slice(-1) ?? []), ...path] })
  }
  return runs
}

/** Values from these on are faults of the sensor. */
const LIMITS = { speed: 500, rev: 30_000 }

export type Measure = keyof typeof LIMITS

export interface ChartSeries {
  /** "HH:mm" of each value. */
  categories: string[]
  values: number[]
}

export function chartSeries(points: TrackPoint[], measure: Measure): ChartSeries {
  const kept = points.filter((point) => point[measure] < LIMITS[measure])
  return {
    categories: kept.map(({ dataTimeStr }) => clockOf(dataTimeStr)),
    values: kept.map((point) => point[measure]),
  }
}
