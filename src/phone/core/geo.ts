export function isValidLngLat(longitude: unknown, latitude: unknown): boolean {
  const isWithin = (degrees: unknown, limit: number) =>
    degrees !== undefined && degrees !== null && Math.abs(Number(degrees)) <= limit
  return isWithin(longitude, 180) && isWithin(latitude, 90)
}

export type LngLat = readonly [longitude: number, latitude: number]

const EARTH_RADIUS = { kilometers: 6371.0088, meters: 6_371_008.8 }

/** The great-circle distance, in kilometres unless told otherwise. */
export function distance(
  [fromLng, fromLat]: LngLat,
  [toLng, toLat]: LngLat,
  { units = 'kilometers' }: { units?: keyof typeof EARTH_RADIUS } = {},
): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const haversine = (angle: number) => Math.sin(angle / 2) ** 2
  const share =
    haversine(radians(toLat - fromLat)) +
    haversine(radians(toLng - fromLng)) * Math.cos(radians(fromLat)) * Math.cos(radians(toLat))
  return 2 * EARTH_RADIUS[units] * Math.atan2(Math.sqrt(share), Math.sqrt(1 - share))
}

/** The distance in metres that a map shows at the scales 17, 16, … 2. */
const SCALE_SPANS_METRES = [
  50, 100, 200, 500, 1000, 2000, 5000, 10_000, 20_000, 25_000, 50_000, 100_000, 200_000, 500_000, 1_000_000,
  2_000_000,
]

/**
 * The centre and scale at which a map shows all points; undefined for an empty list.
 * @public
 */
export function calcZoom(
  points: { longitude: number | string; latitude: number | string }[],
): { longitude: number; latitude: number; scale: number } | undefined {
  if (!points.length) return undefined
  const longitudes = points.map(({ longitude }) => Number(longitude))
  const latitudes = points.map(({ latitude }) => Number(latitude))
  const [west, east] = [Math.min(...longitudes), Math.max(...longitudes)]
  const [south, north] = [Math.min(...latitudes), Math.max(...latitudes)]

  // To whole centimetres, since 50 m may come out as 49.999…
  const metres = Math.round(distance([east, north], [west, south], { units: 'meters' }) * 100) / 100
  const step = SCALE_SPANS_METRES.findIndex((reach) => reach > metres)
  return {
    longitude: (west + east) / 2,
    latitude: (south + north) / 2,
    scale: step < 0 ? 2 : 17 - step,
  }
}
