/*
 * Fills the town's street grid with lanes, building outlines, gardens and names. For a requested
 * square it walks the whole grid and builds the blocks whose first corner lies inside, each in
 * four quarters, leaving out ground too near water, parks or the lake road. Places are shares of a
 * block or quarter until `bent` turns them into metres, so buildings follow the streets.
 */
import { Random } from '../random'
import { distance, type Point } from './geometry'
import { inHills, inLake, inPark, REACH, riverAt, shore } from './land'
import { bent, SPACING } from './streets'

/** The area between four streets. */
export interface Block {
  buildings: Point[][]
  gardens: Point[][]
  lanes: Point[][]
  names: { name: string; kind: 'estate' | 'shop'; point: Point }[]
}

/** How a quarter of a block is built: rows and columns, and the share of its lot that each building takes. */
const PLANS = [
  { rows: 3, columns: 2, width: 0.84, depth: 0.42, isEstate: true },
  { rows: 4, columns: 2, width: 0.86, depth: 0.4, isEstate: true },
  { rows: 4, columns: 4, width: 0.74, depth: 0.7, isEstate: false },
  { rows: 2, columns: 2, width: 0.76, depth: 0.74, isEstate: false },
  { rows: 1, columns: 2, width: 0.82, depth: 0.78, isEstate: false },
]
const GARDENS = 0.08

const STARTS = [...'翠嘉锦澜望景康丽雅和枫绿金香青禾晴暖小满']
const ESTATES = ['苑', '花园', '公寓', '里小区', '名府', '华庭', '新村', '家园']
const SHOPS = [
  '便利店',
  '面馆',
  '咖啡',
  '药房',
  '水果店',
  '超市',
  '洗车行',
  '早餐铺',
  '书店',
  '五金店',
  '理发店',
]

/** Shares of a block's side that its streets and lanes take. */
const STREET = 0.09
/**
 * Taken on both sides of the middle, so the gap between two quarters is 0.05 of a block.
 */
const LANE = 0.025

/** The blocks that begin within a square of the town, in metres. */
export function blocksWithin(west: number, south: number, east: number, north: number): Block[] {
  const blocks: Block[] = []
  const columns = Math.ceil(REACH.east / SPACING)
  const rows = Math.ceil(REACH.north / SPACING)
  for (let column = -columns; column < columns; column++) {
    for (let row = -rows; row < rows; row++) {
      const [x, y] = bent(column, row)
      // One corner decides, and the east and north edges don't count, so adjoining squares neither
      // share a block nor lose one.
      if (x >= west && x < east && y >= south && y < north) blocks.push(build(column, row))
    }
  }
  return blocks
}

function build(column: number, row: number): Block {
  // Seeded by the place in the grid alone, so a block comes out the same whichever square asks for
  // it.
  const random = new Random(`block ${column} ${row}`)
  const block: Block = { buildings: [], gardens: [], lanes: [], names: [] }
  const spot = (x: number, y: number): Point => bent(column + x, row + y)
  if (!isBuildable(spot(0.5, 0.5))) return block
  block.lanes.push([spot(0.5, 0), spot(0.5, 1)], [spot(0, 0.5), spot(1, 0.5)])

  for (const [left, low] of [
    [STREET, STREET],
    [0.5 + LANE, STREET],
    [STREET, 0.5 + LANE],
    [0.5 + LANE, 0.5 + LANE],
  ] as const) {
    // This is 0.385: the quarters run from 0.09 to 0.475 and from 0.525 to 0.91.
    const side = 0.5 - STREET - LANE
    fillQuarter(block, random, (x, y) => spot(left + x * side, low + y * side))
  }
  return block
}

function fillQuarter(block: Block, random: Random, spot: (x: number, y: number) => Point): void {
  const square = (x: number, y: number, width: number, depth: number) => [
    spot(x, y),
    spot(x + width, y),
    spot(x + width, y + depth),
    spot(x, y + depth),
  ]
  if (!square(0, 0, 1, 1).every(isBuildable)) return
  if (random.chance(GARDENS)) {
    block.gardens.push(square(0, 0, 1, 1))
    return
  }
  const { rows, columns, width, depth, isEstate } = random.pick(PLANS)
  for (let lot = 0; lot < rows * columns; lot++) {
    const [across, up] = [width * random.between(0.85, 1.1), depth * random.between(0.85, 1.1)]
    // Centres the building in its lot, counted in lots. With 2 columns, lot 3 is in column 1, row
    // 1; if `across` is 0.8, it starts at 1.1 and covers 0.55 to 0.95 of the quarter. The widest
    // share, 0.86 * 1.1, stays below 1, so neighbours don't touch.
    const [x, y] = [(lot % columns) + (1 - across) / 2, Math.floor(lot / columns) + (1 - up) / 2]
    if (!random.chance(0.06)) {
      block.buildings.push(square(x / columns, y / rows, across / columns, up / rows))
    }
  }
  const name = (ends: string[]) => random.pick(STARTS) + random.pick(STARTS) + random.pick(ends)
  if (isEstate) block.names.push({ name: name(ESTATES), kind: 'estate', point: spot(0.5, 0.5) })
  else block.names.push({ name: name(SHOPS), kind: 'shop', point: spot(random.next(), 0.06) })
}

const lakeRoad = shore(190)

/** Off the water, the green and the roads along them. */
function isBuildable(point: Point): boolean {
  const [x, y] = point
  // Half the river is 380 m, so this keeps 230 m beyond the bank free, measured north to south.
  if (Math.abs(y - riverAt(x)) < 610 || inLake(point) || inPark(point) || inHills(point)) return false
  return lakeRoad.every((spot) => distance(spot, point) > 120)
}
