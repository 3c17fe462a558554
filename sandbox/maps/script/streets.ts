/*
 * Supplies the ground of the map as three vector sources, from coarse to fine: land, cities and
 * highways at once, the streets of a city when it comes into view, and buildings square by square.
 * The generators work in metres on one shared town plan, and cityPlan moves their points to each
 * city. Each feature carries a Ground, which groundOf reads back to tell what it draws.
 */
import type { Coordinate } from 'ol/coordinate'
import { type Extent, getBottomLeft, getTopRight, intersects } from 'ol/extent'
import Feature from 'ol/Feature'
import LineString from 'ol/geom/LineString'
import PointGeometry from 'ol/geom/Point'
import Polygon from 'ol/geom/Polygon'
import { bbox, tile } from 'ol/loadingstrategy'
import VectorSource from 'ol/source/Vector'
import TileGrid from 'ol/tilegrid/TileGrid'
import { cities, type City } from '../../world/cities'
import { blocksWithin } from '../../world/town/buildings'
import type { Point } from '../../world/town/geometry'
import { parks, REACH, riverAt, waters } from '../../world/town/land'
import { places } from '../../world/town/places'
import { layRoads, type RoadKind } from '../../world/town/streets'
import { apart, highways, land, rounded } from './country'
import { cityPlan, toCoordinate } from './projection'

export type Ground =
  | { type: 'land' | 'green' | 'water' | 'building'; name?: string }
  | { type: 'road'; kind: RoadKind | 'lane'; name?: string }
  | { type: 'place' | 'estate' | 'shop'; name: string }
  | { type: 'city'; name: string; rank: number }

type Shape = LineString | PointGeometry | Polygon

class GroundFeature extends Feature {
  constructor(
    geometry: Shape,
    readonly ground: Ground,
  ) {
    super(geometry)
  }
}

/** The kind of ground that a feature draws. */
export function groundOf(feature: unknown): Ground | undefined {
  // Undefined for any feature not made here, so callers must handle that case.
  return feature instanceof GroundFeature ? feature.ground : undefined
}

const feature = (geometry: Shape, ground: Ground): Feature => new GroundFeature(geometry, ground)

/** An outline ends where it began. */
function area(outline: Coordinate[]): Polygon {
  return new Polygon([[...outline, ...outline.slice(0, 1)]])
}

/** The features that show at low zoom levels. */
export function countrySource(): VectorSource {
  const source = new VectorSource()
  for (const outline of land) {
    source.addFeature(feature(area(rounded(outline).map(toCoordinate)), { type: 'land' }))
  }
  for (const city of cities) {
    const { toMap } = cityPlan(city)
    // 48 steps of 7.5 degrees make a full turn; the ellipse drawn from them is 36 km wide and 32
    // km high.
    const around = Array.from({ length: 48 }, (_, step) => (step * Math.PI) / 24)
    // The coastline is coarse, so extra land keeps the sea out of coastal cities.
    const suburbs = around.map((turn) => toMap([18_000 * Math.cos(turn), 16_000 * Math.sin(turn)]))
    source.addFeature(feature(area(suburbs), { type: 'land' }))
    source.addFeature(feature(new PointGeometry(toCoordinate(city)), { type: 'city', ...city }))
  }
  highways().forEach(([from, to], index) => {
    source.addFeature(
      feature(highway(from, to, index), { type: 'road', kind: 'express', name: `G${index + 2}` }),
    )
  })
  return source
}

/** Bends gently from the edge of one city to that of the other. */
function highway(from: City, to: City, index: number): LineString {
  const length = apart(from, to)
  // Lengths are turned into shares of the way: with a distance of 2, edge is 0.0575 and the road
  // runs from share 0.0575 to 0.9425, short of both centres.
  const edge = 0.115 / length
  // Neighbours in the list bend to opposite sides, by 8% or 6% of their length.
  const bend = (index % 2 ? 0.08 : -0.06) * length
  const steps = Array.from({ length: 33 }, (_, step) => edge + ((1 - 2 * edge) * step) / 32)
  return new LineString(
    steps.map((share) => {
      // The first sine is widest halfway and fades towards the cities; the second adds a smaller
      // wave, shifted by index so that the roads differ in shape. The result is applied at right
      // angles to the straight line between the cities.
      const aside = bend * (Math.sin(share * Math.PI) + 0.25 * Math.sin(share * 3 * Math.PI + index))
      return toCoordinate({
        lng: from.lng + (to.lng - from.lng) * share + (aside * (from.lat - to.lat)) / length,
        lat: from.lat + (to.lat - from.lat) * share + (aside * (to.lng - from.lng)) / length,
      })
    }),
  )
}

/** A city's streets are added when it first comes into view. */
export function citySource(): VectorSource {
  // The loader runs again for new views, which may show the same city; this set keeps its streets
  // from being added twice.
  const drawn = new Set<City>()
  const source = new VectorSource({
    strategy: bbox,
    loader(extent) {
      for (const city of citiesNear(extent)) {
        if (!drawn.has(city)) source.addFeatures(drawCity(city))
        drawn.add(city)
      }
    },
  })
  return source
}

/**
 * Laid out once, when the module loads, and shared by all cities.
 */
const roads = layRoads()
/**
 * The first entry of cities is the riders' own, so the order of that list matters.
 */
const [home] = cities

/** Every city is laid out like the riders' own, whose streets and sights alone have names. */
function drawCity(city: City): Feature[] {
  const { toMap } = cityPlan(city)
  const own = (name?: string) => (city === home ? name : undefined)
  return [
    ...parks.map(({ name, outline }) =>
      feature(area(outline.map(toMap)), { type: 'green', name: own(name) }),
    ),
    ...waters.map(({ name, outline }) =>
      feature(area(outline.map(toMap)), { type: 'water', name: own(name) }),
    ),
    ...[-1, 1].map((side) => feature(area(riverBeyond(side).map(toMap)), { type: 'water' })),
    ...roads.map(({ name, kind, points }) =>
      feature(new LineString(points.map(toMap)), { type: 'road', name: own(name), kind }),
    ),
    ...(city === home ? places : []).map(({ name, point }) =>
      feature(new PointGeometry(toMap(point)), { type: 'place', name }),
    ),
  ]
}

/** Outside the town the river goes on and narrows. */
function riverBeyond(side: number): Point[] {
  // The course starts 300 metres inside the town's edge, so it overlaps the river there and leaves
  // no gap. It runs 48 km in 80 steps, while half the width shrinks from 380 metres to nothing.
  const course = Array.from({ length: 81 }, (_, step) => ({
    x: side * (REACH.east - 300 + 600 * step),
    half: 380 * (1 - step / 80),
  }))
  const bank = course.map(({ x, half }): Point => [x, riverAt(x) + half])
  const opposite = course.map(({ x, half }): Point => [x, riverAt(x) - half])
  // Out along one bank and back along the other; without the reversal the outline would cross
  // itself.
  return [...bank, ...opposite.reverse()]
}

/** Buildings are added tile by tile. */
export function buildingSource(): VectorSource {
  // A single resolution gives the same squares at every zoom level, so the source can tell which
  // are already loaded. Their sides are 1500 map units, which is less than 1500 metres on the
  // ground away from the equator.
  const squares = new TileGrid({ origin: [0, 0], resolutions: [1], tileSize: 1500 })
  const source = new VectorSource({
    strategy: tile(squares),
    loader(extent) {
      for (const city of citiesNear(extent)) source.addFeatures(drawBlocks(city, extent))
    },
  })
  return source
}

function drawBlocks(city: City, extent: Extent): Feature[] {
  const { fromMap, toMap } = cityPlan(city)
  // The blocks are looked up on the plan, so the square's corners are first converted back to
  // metres from this city's centre.
  const [west, south] = fromMap(getBottomLeft(extent))
  const [east, north] = fromMap(getTopRight(extent))
  return blocksWithin(west, south, east, north).flatMap(({ buildings, gardens, lanes, names }) => [
    ...gardens.map((outline) => feature(area(outline.map(toMap)), { type: 'green' })),
    ...lanes.map((lane) => feature(new LineString(lane.map(toMap)), { type: 'road', kind: 'lane' })),
    ...buildings.map((outline) => feature(area(outline.map(toMap)), { type: 'building' })),
    ...names.map(({ name, kind, point }) => feature(new PointGeometry(toMap(point)), { type: kind, name })),
  ])
}

/**
 * Compares the view with a box around each city that reaches 20% beyond the plan on every side, so
 * loading starts a little before the town itself is in view.
 */
function citiesNear(extent: Extent): City[] {
  return cities.filter((city) => {
    const { toMap } = cityPlan(city)
    const [west = 0, south = 0] = toMap([-REACH.east * 1.2, -REACH.north * 1.2])
    const [east = 0, north = 0] = toMap([REACH.east * 1.2, REACH.north * 1.2])
    return intersects(extent, [west, south, east, north])
  })
}
