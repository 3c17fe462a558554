import { asNumber, asRecords, asText } from '@/kit/data'
import { given } from '@/kit/fields'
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

/** Texts may come with their unit. */
const figure = (value: unknown) => (typeof value === 'number' ? value : parseFloat(asText(value)))

/** The points in time order; the back-end sends the last one first. */
export function readTrack(listPoint: unknown): TrackPoint[] {
  return asRecords(listPoint)
    .reverse()
    .map((point) => {
      const maxSpeedFlag = given(point.maxSpeedFlag)
      return {
        lng: asNumber(point.lng),
        lat: asNumber(point.lat),
        speed: figure(maxSpeedFlag ? (point.maxSpeed ?? point.speed) : point.speed),
        rev: figure(point.rev),
        dataTimeStr: asText(point.dataTimeStr),
        maxSpeedFlag,
      }
    })
}

/** Values from these on are faults of the sensor. */
const LIMITS = { speed: 500, rev: 30_000 }

export type Measure = keyof typeof LIMITS

export interface ChartSeries {
  values: number[]
  /** The "HH:mm" of a value. */
  clockAt: (index: number) => string
}

export function chartSeries(points: TrackPoint[], measure: Measure): ChartSeries {
  const limit = LIMITS[measure]
  const kept = thinned(
    points.filter((point) => point[measure] < limit),
    measure,
  )
  return {
    values: kept.map((point) => point[measure]),
    clockAt: (index) => clockOf(kept[index]?.dataTimeStr ?? ''),
  }
}

/** Twice as many as the chart has pixels across. */
const MAX_VALUES = 1500

/** A long trip has dozens of points for each pixel: only their lowest and highest can be seen. */
function thinned(points: TrackPoint[], measure: Measure): TrackPoint[] {
  if (points.length <= MAX_VALUES) return points
  const size = Math.ceil((2 * points.length) / MAX_VALUES)
  const kept: TrackPoint[] = []
  for (let start = 0; start < points.length; start += size) {
    let lowest = start
    let highest = start
    for (let index = start; index < Math.min(start + size, points.length); index++) {
      if (points[index]![measure] < points[lowest]![measure]) lowest = index
      if (points[index]![measure] > points[highest]![measure]) highest = index
    }
    // Two for each stretch, or the time axis would be uneven.
    kept.push(points[Math.min(lowest, highest)]!, points[Math.max(lowest, highest)]!)
  }
  return kept
}
