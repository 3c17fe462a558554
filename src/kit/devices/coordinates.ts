export interface Coordinates {
  latitude: number
  longitude: number
}

const { PI, abs, cos, sin, sqrt } = Math
const AXIS = 6378245
const FLATNESS = 0.006693421622965943

const wave = (value: number, ...parts: [height: number, length: number][]): number =>
  parts.reduce((sum, [height, length]) => sum + (height * sin((value * PI) / length) * 2) / 3, 0)

/** How far Chinese maps (gcj02) draw a place from where satellites (wgs84) see it, in degrees. */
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

  const radians = (latitude / 180) * PI
  const bulge = 1 - FLATNESS * sin(radians) ** 2
  return {
    latitude: (north * 180) / (((AXIS * (1 - FLATNESS)) / (bulge * sqrt(bulge))) * PI),
    longitude: (east * 180) / ((AXIS / sqrt(bulge)) * cos(radians) * PI),
  }
}

export function toGcj02(place: Coordinates): Coordinates {
  const by = shift(place)
  return { latitude: place.latitude + by.latitude, longitude: place.longitude + by.longitude }
}

/** Within a metre or two: the shift hardly changes over its own length. */
export function toWgs84(place: Coordinates): Coordinates {
  const by = shift(place)
  return { latitude: place.latitude - by.latitude, longitude: place.longitude - by.longitude }
}
