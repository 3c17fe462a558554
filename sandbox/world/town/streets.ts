/*
 * Lays out the road net and turns it into a graph for finding routes. layRoads bends a regular
 * grid, cuts each line where land, water or chance stops it, and adds the pieces to four roads
 * that follow the river, the lake and the hills. weave then finds where those roads cross and
 * links neighbouring crossings by stretches. The index of a crossing is its identity: stretches[i]
 * holds what leaves crossings[i].
 */
import { Random } from '../random'
import { between, crossing, distance, type Point } from './geometry'
import { bank, hillRoad, inHills, inLake, inPark, inRiver, REACH, shore } from './land'
import { eastNames, northNames, smallNames } from './names'

export type RoadKind = 'express' | 'main' | 'street' | 'hill'

export interface Road {
  name: string
  kind: RoadKind
  points: Point[]
}

/** From one crossing to the next. */
export interface Stretch {
  /**
   * Index of the crossing where it ends. The points run towards that crossing, so each link is
   * held twice, once for either direction.
   */
  to: number
  road: Road
  points: Point[]
  length: number
}

/** Metres from one crossing to the next, at most. */
export const SPACING = 330

/** Every road of the town; the same in every world. */
export function layRoads(): Road[] {
  // One generator serves the shuffle and then all the cuts, so an extra draw or another order of
  // the lines changes the roads that follow.
  const random = new Random('roads')
  const names = random.shuffle(smallNames())
  const roads: Road[] = [
    { name: '滨江大道', kind: 'main', points: bank(-560) },
    { name: '望江路', kind: 'main', points: bank(560) },
    { name: '环湖路', kind: 'main', points: shore(190) },
    { name: '云顶山路', kind: 'hill', points: curved(hillRoad) },
  ]
  const columns = Math.round(REACH.east / SPACING)
  const rows = Math.round(REACH.north / SPACING)

  const lay = (place: number, name: string | undefined, line: Point[], bridge = false) => {
    // Place 12 gives an express road, place 4 a main road by its name, place 1 a street.
    const kind = place % 12 === 0 ? 'express' : name ? 'main' : 'street'
    for (const points of pieces(line, kind, bridge, random)) {
      // All pieces of a named line share its name, while each piece of a nameless line takes a
      // small name of its own until those run out.
      roads.push({ name: name ?? names.pop() ?? '无名路', kind, points })
    }
  }
  for (let column = -columns; column <= columns; column++) {
    // Every fourth column has a name: four columns further on, the shifted index is one higher.
    // Adding columns keeps it from going below zero.
    const name = column % 4 ? undefined : northNames[(column + columns + 2) >> 2]
    // Only these columns may cross the river. The others, such as column 4, and all rows break off
    // at the bank.
    const bridge = column % 8 === 0 || column % 12 === 0
    lay(
      column,
      name,
      count(-rows, rows).map((row) => bent(column, row)),
      bridge,
    )
  }
  for (let row = -rows; row <= rows; row++) {
    const name = row % 4 ? undefined : eastNames[(row + rows + 3) >> 2]
    // The points of a row lie half a column off those of the columns, so a row meets a column
    // within a segment and not at a shared point.
    lay(
      row,
      name,
      count(-columns, columns).map((column) => bent(column + 0.5, row)),
    )
  }
  return roads
}

/** The grid, turned and bent so that no two blocks are alike. */
export function bent(column: number, row: number): Point {
  // Slow sine waves push the grid about by some hundred metres, and the last line turns it by
  // roughly ten degrees.
  const x = SPACING * column + 420 * Math.sin(row / 9 + 0.6) + 120 * Math.sin(column / 5 + row / 13)
  const y = SPACING * row + 380 * Math.sin(column / 11) + 110 * Math.sin(row / 6 - column / 17)
  return [x * 0.985 - y * 0.17, x * 0.17 + y * 0.985]
}

/** Cuts a line into the pieces where a road can run, given the land, the water and the town's edge. */
function pieces(line: Point[], kind: RoadKind, bridge: boolean, random: Random): Point[][] {
  const left: Point[][] = [[]]
  let pause = 0
  for (const point of line) {
    // 1 on the ellipse that REACH spans, 0 in the middle of the town.
    const outside = distance([0, 0], [point[0] / REACH.east, point[1] / REACH.north])
    // Streets get gaps, more of them further out: the chance is 0.07 in the middle and 0.32 where
    // outside is 1. A pause of 2 drops this point and the next one; no new chance is drawn while
    // it lasts.
    if (kind === 'street' && !pause && random.chance(0.07 + 0.25 * outside ** 2)) pause = random.whole(1, 3)
    const land = !inLake(point) && !inHills(point) && (bridge || !inRiver(point))
    const blocked = outside > 1.12 || !land || (kind === 'street' && inPark(point))
    // Each dropped point opens a new piece, so several in a row leave empty pieces, which the
    // filter below removes.
    if (blocked || pause) left.push([])
    else left.at(-1)?.push(point)
    pause = Math.max(0, pause - 1)
  }
  // Pieces of one or two points are too short for a road and are left out.
  return left.filter((points) => points.length > 2).map(reachingOn)
}

/** Extends a road at both ends, so that it meets the crossing road. */
function reachingOn(points: Point[]): Point[] {
  const [first, second, beforeLast, last] = [points[0], points[1], points.at(-2), points.at(-1)]
  if (!first || !second || !beforeLast || !last) return points
  // A share of 1.06 goes past the end by 6% of the last segment, about 20 metres on one of 330.
  return [between(second, first, 1.06), ...points.slice(1, -1), between(beforeLast, last, 1.06)]
}

/** Rounds the corners of a line by cutting them twice. */
function curved(points: Point[], times = 2): Point[] {
  if (times === 0) return points
  // Each pass puts two points on every segment, at a quarter and at three quarters, and drops the
  // old corners: 5 points become 8, then 14. The line also gets a little shorter at both ends.
  const cut = points.slice(1).flatMap((to, index) => {
    const from = points[index] ?? to
    return [between(from, to, 0.25), between(from, to, 0.75)]
  })
  return curved(cut, times - 1)
}

function count(from: number, to: number): number[] {
  return Array.from({ length: to - from + 1 }, (_, index) => from + index)
}

/** The crossings of all roads and the stretches that leave each. */
export function weave(roads: Road[]): { crossings: Point[]; stretches: Stretch[][] } {
  const crossings: Point[] = []
  const stretches: Stretch[][] = []
  const onRoad = new Map<Road, { place: number; crossing: number }[]>()

  for (const [one, other] of neighbours(roads)) {
    const shares = crossing(one.from, one.to, other.from, other.to)
    if (!shares || one.road === other.road) continue
    // crossings and stretches grow together, so that met is the index of this crossing in both.
    const met = crossings.push(between(one.from, one.to, shares[0])) - 1
    stretches.push([])
    for (const [segment, share] of [
      [one, shares[0]],
      [other, shares[1]],
    ] as const) {
      const list = onRoad.get(segment.road) ?? []
      // A place of 3.4 means 40% of the way from point 3 to point 4 of the road, which lets
      // crossings be sorted along it.
      list.push({ place: segment.index + share, crossing: met })
      onRoad.set(segment.road, list)
    }
  }

  for (const [road, met] of onRoad) {
    met.sort((one, other) => one.place - other.place)
    met.slice(1).forEach((next, index) => {
      const last = met[index] ?? next
      const [start, end] = [crossings[last.crossing], crossings[next.crossing]]
      if (!start || !end) return
      // The road's own points between both crossings: places 1.4 and 3.2 give points 2 and 3, and
      // two crossings on one segment give none.
      const inner = road.points.slice(Math.floor(last.place) + 1, Math.floor(next.place) + 1)
      const points = [start, ...inner, end]
      const length = points.slice(1).reduce((sum, to, at) => sum + distance(points[at] ?? to, to), 0)
      stretches[last.crossing]?.push({ to: next.crossing, road, points, length })
      stretches[next.crossing]?.push({ to: last.crossing, road, points: [...points].reverse(), length })
    })
  }
  return { crossings, stretches }
}

interface Segment {
  road: Road
  index: number
  from: Point
  to: Point
}

/** Pairs of segments that share a square of the map, each pair once. */
function* neighbours(roads: Road[]): Generator<[Segment, Segment]> {
  const width = 500
  const squares = new Map<string, Segment[]>()
  for (const road of roads) {
    for (const [index, to] of road.points.slice(1).entries()) {
      const segment = { road, index, from: road.points[index] ?? to, to }
      // A segment is compared only with those already filed, and this set stops a pair that shares
      // several squares from coming twice.
      const known = new Set<Segment>()
      for (const key of squaresOf(segment, width)) {
        const square = squares.get(key) ?? []
        for (const other of square) {
          if (!known.has(other)) yield [segment, other]
          known.add(other)
        }
        square.push(segment)
        squares.set(key, square)
      }
    }
  }
}

function squaresOf({ from, to }: Segment, width: number): string[] {
  // Takes all squares of the box around the segment, so two segments that cross have at least one
  // in common. From 400 to 600 with a width of 500 gives 0 and 1.
  const span = (axis: 0 | 1) =>
    count(
      Math.floor(Math.min(from[axis], to[axis]) / width),
      Math.floor(Math.max(from[axis], to[axis]) / width),
    )
  return span(0).flatMap((x) => span(1).map((y) => `${x},${y}`))
}
