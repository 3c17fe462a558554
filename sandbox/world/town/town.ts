/*
 * Holds the one town that the other modules ask for places, addresses and routes. Building it lays
 * the roads, weaves them into crossings and stretches, and moves every place onto a road.
 * Addresses come from the nearest road, while routes are searched on the graph of crossings and
 * joined into one Path. Points are metres from the middle of the town; only address takes a
 * geographic position and converts it first.
 */
import {
  between,
  distance,
  nearestShare,
  Path,
  type Point,
  type Position,
  toPoint,
  toPosition,
} from './geometry'
import { REACH, riverAt } from './land'
import { townships } from './names'
import { type Place, places } from './places'
import { layRoads, type Road, type RoadKind, type Stretch, weave } from './streets'

/** How fast a rider gets on, in metres a second: routes keep to the larger roads. */
const PACE: Record<RoadKind, number> = { express: 17, main: 13, street: 7, hill: 10 }

export interface Address {
  province: string
  city: string
  district: string
  adcode: string
  township: string
  street: string
  number: string
  /** The whole address in one line. */
  text: string
}

/** The made-up town that every rider of the stand-ins lives in. */
class Town {
  /**
   * Set before the constructor body runs, which needs the roads for weave.
   */
  readonly roads = layRoads()
  readonly places: Place[]
  private readonly crossings: Point[]
  private readonly stretches: Stretch[][]

  constructor() {
    const { crossings, stretches } = weave(this.roads)
    this.crossings = crossings
    this.stretches = stretches
    this.places = places.map((place) => {
      // A place named after a road goes onto that road, even if another is nearer: 环湖路加油站 lands on
      // 环湖路. Other places take the nearest road of all.
      const namesake = this.roads.filter((road) => place.name.startsWith(road.name))
      const roads = namesake.length ? namesake : this.roads
      return { ...place, point: this.nearestRoad(place.point, roads).spot }
    })
  }

  place(name: string): Place {
    const found = this.places.find((place) => place.name === name)
    if (!found) throw new Error(`The town has no place "${name}".`)
    return found
  }

  /** Places whose name or kind holds the text, the nearest first. */
  search(text: string, from: Point = [0, 0]): Place[] {
    // An empty text matches every place, which makes this a search for the nearest one. The filter
    // returns a new array, so sorting leaves this.places in its order.
    return this.places
      .filter((place) => place.name.includes(text) || place.kind.includes(text))
      .sort((one, other) => distance(one.point, from) - distance(other.point, from))
  }

  /** The nearest spot on a road. */
  onRoad(point: Point): Point {
    return this.nearestRoad(point).spot
  }

  /** Undefined outside the town. */
  address(position: Position): Address | undefined {
    const point = toPoint(position)
    if (Math.abs(point[0]) > REACH.east * 1.2 || Math.abs(point[1]) > REACH.north * 1.2) return undefined
    const { road, walked } = this.nearestRoad(point)
    const [district, adcode] = districtOf(point)
    // The town is split into squares of 3200 metres, and the shift by 8 keeps their numbers
    // positive. The point (1000, -500) is in column 8 and row 7, which gives 91 before the
    // remainder.
    const [column, row] = [Math.floor(point[0] / 3200) + 8, Math.floor(point[1] / 3200) + 8]
    const township = townships[(column * 7 + row * 5) % townships.length] ?? ''
    // One house number for every 14 metres from the start of the road piece: 700 metres along is
    // number 50. The lowest is 1.
    const number = `${Math.max(1, Math.round(walked / 14))}号`
    const [province, city] = ['浙江省', '杭州市']
    const text = province + city + district + township + road.name + number
    return { province, city, district, adcode, township, street: road.name, number, text }
  }

  /** The way a rider would take past all these points. */
  route(...stops: Point[]): Path {
    const points: Point[] = []
    // Index counts from the second stop, so stops[index] is the one before it. A single stop gives
    // no legs and an empty path.
    stops.slice(1).forEach((stop, index) => points.push(...this.leg(stops[index] ?? stop, stop)))
    return new Path(points)
  }

  private nearestRoad(point: Point, roads = this.roads): { road: Road; spot: Point; walked: number } {
    // Tries every segment of the given roads; of two equally near spots the first stays. walked is
    // the distance along the road to the spot, which address needs for the house number.
    let best: { road: Road; spot: Point; walked: number } | undefined
    let closest = Infinity
    for (const road of roads) {
      let walked = 0
      for (const [index, to] of road.points.entries()) {
        const from = road.points[index - 1]
        if (!from) continue
        const share = nearestShare(point, from, to)
        const spot = between(from, to, share)
        const away = distance(point, spot)
        if (away < closest) {
          closest = away
          best = { road, spot, walked: walked + share * distance(from, to) }
        }
        walked += distance(from, to)
      }
    }
    if (!best) throw new Error('The town has no roads.')
    return best
  }

  private leg(from: Point, to: Point): Point[] {
    // A leg runs between the crossings nearest to both points, not from the points themselves.
    // This is an A* search in seconds of riding.
    const [start, goal] = [this.nearestCrossing(from), this.nearestCrossing(to)]
    const reached = new Map<number, { seconds: number; by?: Stretch; from?: number }>([
      [start, { seconds: 0 }],
    ])
    const open = new Set([start])
    // The straight line at the fastest pace never takes longer than the real way. That is why the
    // search may stop as soon as the goal is the best open crossing; a pace above express would
    // break this.
    const guess = (crossing: number) => distance(this.crossings[crossing] ?? to, to) / PACE.express

    while (open.size) {
      let next = -1
      let least = Infinity
      for (const crossing of open) {
        const whole = (reached.get(crossing)?.seconds ?? 0) + guess(crossing)
        if (whole < least) [next, least] = [crossing, whole]
      }
      if (next === goal) break
      open.delete(next)
      const seconds = reached.get(next)?.seconds ?? 0
      for (const stretch of this.stretches[next] ?? []) {
        // Each stretch costs 4 seconds extra for its crossing. 340 metres take about 53 seconds by
        // street and 30 by main road, so a longer way on larger roads can win.
        const then = seconds + stretch.length / PACE[stretch.road.kind] + 4
        // A crossing that was already closed is opened again if a quicker way to it turns up.
        if (then >= (reached.get(stretch.to)?.seconds ?? Infinity)) continue
        reached.set(stretch.to, { seconds: then, by: stretch, from: next })
        open.add(stretch.to)
      }
    }

    const way: Point[] = []
    // Follows the steps back from the goal and puts each stretch in front. The start has no step
    // before it and ends the loop; an equal start and goal, or a goal that was not reached, gives
    // an empty way.
    for (let step = reached.get(goal); step?.by && step.from !== undefined; step = reached.get(step.from)) {
      way.unshift(...step.by.points)
    }
    return way
  }

  private nearestCrossing(point: Point): number {
    let best = 0
    this.crossings.forEach((crossing, index) => {
      if (distance(crossing, point) < distance(this.crossings[best] ?? crossing, point)) best = index
    })
    return best
  }
}

function districtOf([x, y]: Point): [name: string, code: string] {
  // The river is tested first, so the limits on x count only north of it, and the limit on y only
  // between those two.
  if (y < riverAt(x)) return ['滨江区', '330108']
  if (x < -1800) return ['西湖区', '330106']
  if (x > 6500) return ['钱塘区', '330114']
  return y > 2600 ? ['拱墅区', '330105'] : ['上城区', '330102']
}

let built: Town | undefined

/** Built on first use: it takes a moment and never changes. */
export function town(): Town {
  return (built ??= new Town())
}

export { distance, toPoint, toPosition }
export type { Path, Point, Position }
