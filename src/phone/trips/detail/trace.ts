import { clamp } from '@/kit/clamp'
import type { LngLat } from '@/phone/core/geo'
import type { TrackPoint } from './track'

/** From fast to slow, each with the speed in km/h at which it begins. */
export const SPEED_COLORS = [
  { color: '#FA281B', from: 60 },
  { color: '#FFC200', from: 42 },
  { color: '#08C23D', from: 24 },
  { color: '#0B73F9', from: -Infinity },
]

/** A track is coloured in at most this many stretches, however many points it has. */
const MAX_STRETCHES = 160
/** About three metres, which is no more than a satellite fix can tell. */
const TOLERANCE_DEGREES = 3e-5

interface SpeedRun {
  color: string
  path: LngLat[]
}

/** What the map shows of a track. */
export interface Trace {
  runs: SpeedRun[]
  /** Its south-western and north-eastern ends. */
  corners: [LngLat, LngLat]
  start: TrackPoint
  end: TrackPoint
  /** The last flagged point, or the first point when none is flagged. */
  top: TrackPoint
}

/** Undefined when no point has a position: a terminal without a fix reports 0, 0. */
export function traceOf(points: TrackPoint[]): Trace | undefined {
  const located = points.filter(({ lng, lat }) => lng && lat)
  const [start, end] = [located[0], located.at(-1)]
  if (!start || !end) return undefined
  const top = located.findLast(({ maxSpeedFlag }) => maxSpeedFlag) ?? start
  const runs = speedRuns(located)
  return { runs, corners: cornersOf(runs.flatMap(({ path }) => path)), start, end, top }
}

function cornersOf(path: LngLat[]): [LngLat, LngLat] {
  const lngs = path.map(([lng]) => lng)
  const lats = path.map(([, lat]) => lat)
  return [
    [Math.min(...lngs), Math.min(...lats)],
    [Math.max(...lngs), Math.max(...lats)],
  ]
}

/** Cuts a track into runs of one colour. Each run begins at the last point of the one before. */
function speedRuns(points: TrackPoint[]): SpeedRun[] {
  const size = Math.ceil(points.length / MAX_STRETCHES)
  const runs: SpeedRun[] = []
  for (let start = 0; start < points.length; start += size) {
    const stretch = points.slice(start, start + size)
    const mean = stretch.reduce((sum, { speed }) => sum + (speed || 0), 0) / stretch.length
    const color = SPEED_COLORS.find(({ from }) => mean >= from)?.color ?? ''
    const path = simplified(stretch).map(({ lng, lat }): LngLat => [lng, lat])
    const last = runs.at(-1)
    if (last?.color === color) last.path.push(...path)
    else runs.push({ color, path: [...(last?.path.slice(-1) ?? []), ...path] })
  }
  return runs
}

/** The points that give the line its shape (Douglas-Peucker). */
function simplified(points: TrackPoint[]): TrackPoint[] {
  const corner = cornerOf(points)
  if (corner)
    return [...simplified(points.slice(0, corner + 1)), ...simplified(points.slice(corner)).slice(1)]
  return points.length > 2 ? [...points.slice(0, 1), ...points.slice(-1)] : points
}

/** The index of the point farthest from the straight way between the first and the last; 0 if all lie on it. */
function cornerOf(points: TrackPoint[]): number {
  const [from, to] = [points[0], points.at(-1)]
  if (!from || !to) return 0
  const east = to.lng - from.lng
  const north = to.lat - from.lat
  const squaredLength = east * east + north * north || 1
  let corner = 0
  let greatest = TOLERANCE_DEGREES ** 2
  points.forEach((point, index) => {
    const x = point.lng - from.lng
    const y = point.lat - from.lat
    const share = clamp((x * east + y * north) / squaredLength, 0, 1)
    const squaredOffset = (x - share * east) ** 2 + (y - share * north) ** 2
    if (squaredOffset <= greatest) return
    greatest = squaredOffset
    corner = index
  })
  return corner
}
