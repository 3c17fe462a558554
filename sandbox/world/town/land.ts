/*
 * Describes the town's river, lake, parks and hill road, both as outlines and as tests for points.
 * `areaOf` turns the outlines of the lake and parks into tests, while the river's test compares a
 * point with `riverAt`. The outlines are computed while the module loads, so the order of the
 * constants matters.
 */
import type { Point } from './geometry'

/** Half the town's width and height, in metres. */
export const REACH = { east: 12_500, north: 10_500 }
const RIVER_WIDTH = 760

/** The river's middle, west to east. */
export function riverAt(x: number): number {
  return -4300 + 1250 * Math.sin(x / 4300 + 0.5) + 0.06 * x
}

export function bank(offset: number): Point[] {
  return steps(-REACH.east, REACH.east, 260).map((x): Point => [x, riverAt(x) + offset])
}

/**
 * Must stay above `waters` and `inLake`, which call `shore` while the module loads.
 */
const LAKE: Point = [-3900, 900]

/** The lake's shore, or a ring `beyond` metres outside it. */
export function shore(beyond = 0): Point[] {
  return steps(0, 2 * Math.PI, Math.PI / 32).map((turn): Point => {
    // `beyond` is added before the stretch by 1.12, so 190 gives 190 m to the east but about 213 m
    // to the north.
    const reach = 1500 + 260 * Math.sin(2 * turn + 0.4) + 140 * Math.cos(3 * turn) + beyond
    return [LAKE[0] + reach * Math.cos(turn), LAKE[1] + 1.12 * reach * Math.sin(turn)]
  })
}

export const waters: { name: string; outline: Point[] }[] = [
  { name: '镜湖', outline: shore() },
  { name: '澜江', outline: [...bank(RIVER_WIDTH / 2), ...bank(-RIVER_WIDTH / 2).reverse()] },
]

/**
 * The two hill areas must stay first, since `inHills` picks them by position.
 */
export const parks: { name: string; outline: Point[] }[] = [
  { name: '云顶山', outline: blob([-9700, 900], 2900, 4600) },
  { name: '梅岭森林公园', outline: blob([-8200, -7900], 3300, 2300) },
  { name: '湖心公园', outline: blob([-1650, 2350], 420, 300) },
  { name: '运河公园', outline: blob([1650, 4700], 380, 620) },
  { name: '江晖湿地', outline: blob([7700, -6100], 1250, 620) },
  { name: '城东公园', outline: blob([6300, 2600], 620, 480) },
]

const parkAreas = parks.map(({ outline }) => areaOf(outline))

export const inLake = areaOf(shore(60))

export function inRiver([x, y]: Point): boolean {
  // Counts 70 m of land beyond each bank as river: 450 m from the middle, measured north to south.
  return Math.abs(y - riverAt(x)) < RIVER_WIDTH / 2 + 70
}

export function inPark(point: Point): boolean {
  return parkAreas.some((holds) => holds(point))
}

/** Whether the point is in the hills, where only the hill road goes. */
export function inHills(point: Point): boolean {
  return parkAreas.slice(0, 2).some((holds) => holds(point))
}

/** Hairpins up to the viewpoint, then down the far side. */
export const hillRoad: Point[] = [
  [-5900, -900],
  [-6500, -1000],
  [-7150, -700],
  [-7500, -150],
  [-7950, -250],
  [-8100, 250],
  [-7650, 600],
  [-7750, 950],
  [-8400, 800],
  [-8750, 1050],
  [-8350, 1450],
  [-8500, 1800],
  [-9150, 1650],
  [-9500, 1900],
  [-9250, 2350],
  [-9600, 2800],
  [-9100, 3350],
  [-8300, 3500],
  [-7500, 3900],
  [-6700, 4050],
  [-6100, 4450],
]

function blob([x, y]: Point, width: number, height: number): Point[] {
  return steps(0, 2 * Math.PI, Math.PI / 24).map((turn): Point => {
    // The centre shifts the waves, which gives parks different shapes, within 0.85 to 1.15 of
    // their size.
    const reach = 1 + 0.09 * Math.sin(3 * turn + x) + 0.06 * Math.cos(5 * turn + y)
    return [x + width * reach * Math.cos(turn), y + height * reach * Math.sin(turn)]
  })
}

/** Tells whether a point lies inside. Every map asks this for thousands of points, and most are far away. */
function areaOf(outline: Point[]): (point: Point) => boolean {
  const [xs, ys] = [outline.map(([x]) => x), outline.map(([, y]) => y)]
  const [west, east, south, north] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)]
  return (point) =>
    point[0] >= west && point[0] <= east && point[1] >= south && point[1] <= north && within(point, outline)
}

/**
 * Counts the edges east of the point at its height; an odd number means inside. In a square from 0
 * to 10, (5, 5) has one and (-5, 5) has two. The first point pairs with the last, which closes the
 * ring. Level edges never span the height, so the division can't be by zero.
 */
function within([x, y]: Point, outline: Point[]): boolean {
  let inside = false
  outline.forEach((one, index) => {
    const other = outline.at(index - 1) ?? one
    const spans = one[1] > y !== other[1] > y
    if (spans && x < ((other[0] - one[0]) * (y - one[1])) / (other[1] - one[1]) + one[0]) inside = !inside
  })
  return inside
}

/**
 * Includes `to` only if the width fits; `bank` gets 97 values, the last at 12,460.
 */
function steps(from: number, to: number, width: number): number[] {
  return Array.from({ length: Math.floor((to - from) / width) + 1 }, (_, index) => from + index * width)
}
