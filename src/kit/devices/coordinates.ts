/**
 * Converts between satellite and Chinese map coordinates. `shift` computes the offset at a place,
 * which `toGcj02` adds and `toWgs84` subtracts; outside the covered rectangle it is zero, so both
 * return the place unchanged.
 */
export interface Coordinates {
  latitude: number
  longitude: number
}

const { PI, abs, cos, sin, sqrt } = Math
const SEMI_MAJOR_AXIS_METRES = 6378245
const ECCENTRICITY_SQUARED = 0.006693421622965943

/**
 * Sums sine waves at two thirds of their height: value 0.5 with [20, 1] gives 20 * sin(PI / 2) * 2
 * / 3, about 13.3.
 */
const wave = (value: number, ...parts: [height: number, length: number][]): number =>
  parts.reduce((sum, [height, length]) => sum + (height * sin((value * PI) / length) * 2) / 3, 0)

/** The offset in degrees from satellite coordinates (wgs84) to those of Chinese maps (gcj02). */
function shift({ latitude, longitude }: Coordinates): Coordinates {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271) {
    return { latitude: 0, longitude: 0 }
  }
  const x = longitude - 105
  const y = latitude - 35
  const common = wave(x, [20, 1 / 6], [20, 1 / 2])
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.1 * x * y +
    0.2 * sqrt(abs(x)) +
    common +
    wave(y, [20, 1], [40, 3], [160, 12], [320, 30])
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * x * y +
    0.1 * sqrt(abs(x)) +
    common +
    wave(x, [20, 1], [40, 3], [150, 12], [300, 30])

  // `north` and `east` are metres; dividing by the ellipsoid's radii at this latitude turns them
  // into degrees. The latitude range above keeps `cos(radians)` away from zero.
  const radians = (latitude / 180) * PI
  const bulge = 1 - ECCENTRICITY_SQUARED * sin(radians) ** 2
  return {
    latitude:
      (north * 180) / (((SEMI_MAJOR_AXIS_METRES * (1 - ECCENTRICITY_SQUARED)) / (bulge * sqrt(bulge))) * PI),
    longitude: (east * 180) / ((SEMI_MAJOR_AXIS_METRES / sqrt(bulge)) * cos(radians) * PI),
  }
}

export function toGcj02(place: Coordinates): Coordinates {
  const by = shift(place)
  return { latitude: place.latitude + by.latitude, longitude: place.longitude + by.longitude }
}

/** Accurate to a metre or two, since the offset hardly varies over its own length. */
export function toWgs84(place: Coordinates): Coordinates {
  const by = shift(place)
  return { latitude: place.latitude - by.latitude, longitude: place.longitude - by.longitude }
}
