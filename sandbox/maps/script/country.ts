import type { Position } from '../../world/town/geometry'
import coast from './coast.json'

export interface City extends Position {
  name: string
  /** The greater, the longer it keeps its name when the map shrinks. */
  rank: number
}

type Row = [name: string, rank: number, lng: number, lat: number]

const rows: Row[] = [
  ['杭州', 9, 120.1718, 30.2526],
  ['北京', 10, 116.3977, 39.9092],
  ['上海', 9, 121.4737, 31.2304],
  ['广州', 9, 113.2644, 23.1291],
  ['重庆', 9, 106.5516, 29.563],
  ['成都', 8, 104.0665, 30.5723],
  ['武汉', 8, 114.3054, 30.5931],
  ['西安', 8, 108.9398, 34.3416],
  ['沈阳', 8, 123.4315, 41.8057],
  ['乌鲁木齐', 8, 87.6168, 43.8256],
  ['拉萨', 8, 91.1172, 29.647],
  ['昆明', 7, 102.8329, 24.8801],
  ['哈尔滨', 7, 126.5358, 45.8023],
  ['兰州', 7, 103.8343, 36.0611],
  ['南京', 6, 118.7969, 32.0603],
  ['郑州', 6, 113.6253, 34.7466],
  ['济南', 6, 117.1201, 36.6512],
  ['长沙', 6, 112.9388, 28.2282],
  ['福州', 6, 119.2965, 26.0745],
  ['南宁', 6, 108.3669, 22.817],
  ['呼和浩特', 6, 111.7492, 40.8426],
  ['西宁', 6, 101.7782, 36.6171],
  ['海口', 6, 110.1983, 20.044],
  ['天津', 5, 117.2008, 39.0842],
  ['石家庄', 5, 114.5149, 38.0428],
  ['太原', 5, 112.5489, 37.8706],
  ['合肥', 5, 117.2272, 31.8206],
  ['南昌', 5, 115.8582, 28.682],
  ['贵阳', 5, 106.6302, 26.6477],
  ['银川', 5, 106.2309, 38.4872],
  ['长春', 5, 125.3235, 43.8171],
  ['深圳', 5, 114.0579, 22.5431],
  ['大连', 4, 121.6147, 38.914],
  ['青岛', 4, 120.3826, 36.0671],
  ['厦门', 4, 118.0894, 24.4798],
  ['桂林', 4, 110.29, 25.2736],
  ['宁波', 4, 121.5503, 29.8746],
  ['温州', 4, 120.6994, 27.9943],
  ['苏州', 4, 120.5853, 31.2989],
  ['徐州', 4, 117.2841, 34.2058],
  ['洛阳', 4, 112.454, 34.6197],
  ['宜昌', 4, 111.2865, 30.6919],
  ['敦煌', 4, 94.6616, 40.1421],
  ['大理', 4, 100.2676, 25.6065],
  ['湖州', 3, 120.0868, 30.8943],
  ['绍兴', 3, 120.5802, 30.0303],
  ['嘉兴', 3, 120.7555, 30.7463],
  ['金华', 3, 119.6474, 29.0791],
  ['黄山', 3, 118.3376, 29.7147],
  ['千岛湖', 2, 119.0413, 29.6088],
  ['安吉', 2, 119.6804, 30.6387],
  ['桐庐', 2, 119.6914, 29.7932],
]

export const cities: City[] = rows.map(([name, rank, lng, lat]) => ({ name, rank, lng, lat }))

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

/** From each city to the nearest others, once each. */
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
