import { asNumber, asText, type DataRecord } from '@/kit/data'
import { answers, refuse } from '../frame'
import { page } from '../paging'
import { part } from '../world/world'
import { ownVehicle } from './vehicles'

/** Each vehicle's one fence, by VIN. */
const fences = part(() => new Map<string, DataRecord>())

export default answers({
  'POST /openApi/fence/list'(call) {
    const fence = fences(call.world).get(ownVehicle(call, call.data.name).carVin)
    return page(fence ? [fence] : [], call.data)
  },
  'POST /openApi/fence/add'(call) {
    const { carVin } = ownVehicle(call, call.data.carVin)
    fences(call.world).set(carVin, { areaId: `a${fences(call.world).size + 1}`, ...fenceOf(call.data) })
  },
  'POST /openApi/fence/update'(call) {
    const { carVin } = ownVehicle(call, call.data.carVin)
    const fence = fences(call.world).get(carVin)
    if (!fence || fence.areaId !== call.data.areaId) return refuse(500, '电子围栏不存在')
    Object.assign(fence, fenceOf(call.data))
  },
})

function fenceOf({ name, carVin, centerLng, centerLat, centerRadius, state }: DataRecord): DataRecord {
  if (!asNumber(centerRadius)) return refuse(500, '围栏半径不能为空')
  return {
    name: asText(name),
    carVin: asText(carVin),
    centerLng: asNumber(centerLng),
    centerLat: asNumber(centerLat),
    centerRadius: asNumber(centerRadius),
    state: asNumber(state),
  }
}
