/** Metres east and north of the town's centre. */
export type Point = readonly [x: number, y: number]

export interface Position {
  lng: number
  lat: number
}

const START: Point = [0, 0]
const CENTRE: Position = { lng: 120.1718, lat: 30.2526 }
const METRES_LAT = 111_320
const METRES_LNG = METRES_LAT * Math.cos((CENTRE.lat * Math.PI) / 180)

/** Every city on the map has the town's plan around a centre of its own. */
export function toPosition([x, y]: Point, centre = CENTRE): Position {
  const metresLng = METRES_LAT * Math.cos((centre.lat * Math.PI) / 180)
  return {
    lng: Number((centre.lng + x / metresLng).toFixed(6)),
    lat: Number((centre.lat + y / METRES_LAT).toFixed(6)),
  }
}

export function toPoint({ lng, lat }: Position): Point {
  return [(lng - CENTRE.lng) * METRES_LNG, (lat - CENTRE.lat) * METRES_LAT]
}

export function distance(one: Point, other: Point): number {
  return Math.hypot(one[0] - other[0], one[1] - other[1])
}

export function between(one: Point, other: Point, share: number): Point {
  return [one[0] + (other[0] - one[0]) * share, one[1] + (other[1] - one[1]) * share]
}

/** Where the segments a-b and c-d cross, as a fraction along each; undefined if they don't. */
export function crossing(a: Point, b: Point, c: Point, d: Point): [number, number] | undefined {
  const [bx, by] = [b[0] - a[0], b[1] - a[1]]
  const [dx, dy] = [d[0] - c[0], d[1] - c[1]]
  const turn = bx * dy - by * dx
  if (Math.abs(turn) < 1e-9) return undefined
  const first = ((c[0] - a[0]) * dy - (c[1] - a[1]) * dx) / turn
  const second = ((c[0] - a[0]) * by - (c[1] - a[1]) * bx) / turn
  return first > 0 && first < 1 && second > 0 && second < 1 ? [first, second] : undefined
}

/** The point of the segment a-b that is nearest to `point`, as a fraction along it. */
export function nearestShare(point: Point, a: Point, b: Point): number {
  const [bx, by] = [b[0] - a[0], b[1] - a[1]]
  const share = ((point[0] - a[0]) * bx + (point[1] - a[1]) * by) / (bx * bx + by * by || 1)
  return Math.min(1, Math.max(0, share))
}

/** A line that can be followed by the metre. */
export class Path {
  readonly length: number
  private readonly ends: number[]

  constructor(readonly points: readonly Point[]) {
    let walked = 0
    this.ends = points.map((point, index) => (walked += index ? distance(points[index - 1]!, point) : 0))
    this.length = walked
  }

  /** The spot after so many metres and the direction there, in degrees from north. */
  at(metres: number): { point: Point; heading: number } {
    const walked = Math.min(this.length, Math.max(0, metres))
    let next = this.ends.findIndex((end) => end >= walked)
    if (next < 1) next = 1
    const from = this.points[next - 1] ?? this.points[0] ?? START
    const to = this.points[next] ?? from
    const start = this.ends[next - 1] ?? 0
    const share = (walked - start) / ((this.ends[next] ?? start) - start || 1)
    const heading = (Math.atan2(to[0] - from[0], to[1] - from[1]) * 180) / Math.PI
    return { point: between(from, to, share), heading: (heading + 360) % 360 }
  }
}
