import { areaList } from '@vant/area-data'
import { answers } from '../frame'

const list = (regions: Record<string, string>) => Object.entries(regions).map(([id, name]) => ({ id, name }))

export default answers({
  'GET /openApi/getProvinceList': { open: true, answer: () => list(areaList.province_list) },
  'POST /openApi/getCityList': { open: true, answer: () => list(areaList.city_list) },
  'POST /openApi/getDistrictList': { open: true, answer: () => list(areaList.county_list) },
})
