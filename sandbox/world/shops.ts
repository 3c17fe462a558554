/*
 * Builds the shop list from two sources. Shops in the home city come from a search of the town's
 * map and its addresses. The others are made up and dealt out in turn to the remaining cities, at
 * road spots of the same town plan moved to each city's centre.
 */
import { areaList } from '@vant/area-data'
import { cities } from './cities'
import type { Position } from './town/geometry'
import { toPosition, town } from './town/town'
import { part, type World } from './world'

export interface Shop extends Position {
  id: string
  name: string
  cityId: string
  province: string
  city: string
  district: string
  street: string
  phone: string
}

const HOME_CITY_ID = '330100'
const STREETS = ['人民路', '解放路', '建设大道', '中山路', '环城北路', '迎宾大道', '文化路', '新华路']

/**
 * The first two digits of a code stand for the province, so 330100 looks up 330000. An unknown
 * code gives an empty name.
 */
const regionsOf = (cityId: string) => ({
  cityId,
  province: areaList.province_list[`${cityId.slice(0, 2)}0000`] ?? '',
  city: areaList.city_list[cityId] ?? '',
})

const districtsOf = (cityId: string): string[] =>
  Object.entries(areaList.county_list).flatMap(([id, name]) =>
    id.startsWith(cityId.slice(0, 4)) ? [name] : [],
  )

/** The shops that the town's map shows. */
function homeShops(): Shop[] {
  return town()
    .search('摩托车')
    .map(({ id, name, point }, index) => {
      const position = toPosition(point)
      const address = town().address(position)?.text ?? ''
      // Takes the text after 市 up to the next 区 as the district and the rest as the street. An
      // address that doesn't match becomes the street whole, without a district.
      const [, district = '', street = address] = /市(.+?区)(.+)/.exec(address) ?? []
      const phone = `0571-8${8_113_264 + index * 7919}`
      return { id: String(id), name, ...position, ...regionsOf(HOME_CITY_ID), district, street, phone }
    })
}

/** Opens shops in turn in the other cities of the map. */
export function shopsAcrossCountry(world: World, count: number): Shop[] {
  const random = world.random('shops')
  const sites = cities.flatMap((site) => {
    const [cityId] = Object.entries(areaList.city_list).find(([, name]) => name === `${site.name}市`) ?? []
    return cityId && cityId !== HOME_CITY_ID ? [{ site, cityId, districts: districtsOf(cityId) }] : []
  })
  return Array.from({ length: count }, (_, index) => {
    // The city changes with each shop, the district only after a full round: with 30 sites, shop
    // 30 is back in the first city, in its second district.
    const { site, cityId, districts } = sites[index % sites.length]!
    const road = STREETS[index % STREETS.length]!
    const spot = town().onRoad([random.between(-7500, 7500), random.between(-6500, 6500)])
    return {
      id: `shop${index}`,
      name: `岚峰机车（${site.name}${road}店）`,
      ...toPosition(spot, site),
      ...regionsOf(cityId),
      district: districts[Math.floor(index / sites.length) % districts.length] ?? '',
      street: `${road}${random.whole(8, 480)}号`,
      phone: `400-820-${random.digits(4)}`,
    }
  })
}

export const shops = part((world) => [...homeShops(), ...shopsAcrossCountry(world, 120)])
