import { cities, type City } from '../../world/cities'
import type { Position } from '../../world/town/geometry'
import coast from './coast.json'

/** Outlines of the land around, from Natural Earth (public domain). */
export const land: Position[][] = coast.map((numbers) =>
  numbers.flatMap((lng, index) => (index % 2 ? [] : [{ lng, lat: numbers[index + 1] ?? 0 }])),
)

/** The same outline with its corners cut, twice. */
export function rounded(outline: Position[], times = 2): Position[] {
  if (!times) return outline
  const cut = outline.flatMap((from, index) => {
    const to = outline[(index + 1) % outline.length] ?? from
    const at = (share: number) => ({
      lng: from.lng + (to.lng - from.lng) * share,
      lat: from.lat + (to.lat - from.lat) * share,
    })
    return [at(0.25), at(0.75)]
  })
  return rounded(cut, times - 1)
}

/** Links each city to its nearest neighbours, each pair once. */
export function highways(): [City, City][] {
  const known = new Set<string>()
  return cities.flatMap((city) =>
    cities
      .filter((other) => apart(city, other) > 0.3)
      .sort((one, other) => apart(city, one) - apart(city, other))
      .slice(0, 3)
      .filter((other) => {
        const pair = [city.name, other.name].sort().join()
        return !known.has(pair) && known.add(pair)
      })
      .map((other): [City, City] => [city, other]),
  )
}

export function apart(one: Position, other: Position): number {
  return Math.hypot((one.lng - other.lng) * Math.cos((one.lat * Math.PI) / 180), one.lat - other.lat)
}
