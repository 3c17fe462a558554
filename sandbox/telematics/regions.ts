/*
 * Serves provinces, cities and districts from Vant's area data as complete lists of ids and names.
 */
import { areaList } from '@vant/area-data'
import { answers, open } from '../frame'

/**
 * Keys that are whole numbers come out in ascending order, so the entry for 110100 keeps its place
 * although it is spread last.
 */
const list = (regions: Record<string, string>) => Object.entries(regions).map(([id, name]) => ({ id, name }))

export default answers({
  'GET /openApi/getProvinceList': open(() => list(areaList.province_list)),
  'POST /openApi/getCityList': open(() => list({ ...areaList.city_list, 110100: '北京城区' })),
  'POST /openApi/getDistrictList': open(() => list(areaList.county_list)),
})
