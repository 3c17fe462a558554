/*
 * Lists, adds and changes the electronic fence of a rider's vehicle, which has one at most. Each
 * request first finds the vehicle through ownVehicle, and fenceOf then builds the complete record
 * that is saved. The example scene uses the same path to save a fence around a vehicle.
 */
import { asNumber, asText, type DataRecord } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, refuse } from '../frame'
import { page } from '../paging'
import { type Fence, fences } from '../world/fences'
import { toPosition } from '../world/town/town'
import { type Vehicle, vehicles } from '../world/vehicles'
import { ownVehicle } from './vehicles'

export default answers({
  'POST /openApi/fence/list'(call) {
    const fence = fences(call.world).of(ownVehicle(call, call.data.name))
    return page(fence ? [fence] : [], call.data)
  },
  'POST /openApi/fence/add'(call) {
    const vehicle = ownVehicle(call, call.data.carVin)
    fences(call.world).save(vehicle, fenceOf(vehicle, call.data), call.now)
  },
  'POST /openApi/fence/update'(call) {
    const vehicle = ownVehicle(call, call.data.carVin)
    const fence = fences(call.world).of(vehicle)
    // The id must be that of the vehicle's present fence. Saving then replaces the fence as a
    // whole: fields left out of the request aren't carried over from the old one.
    if (!fence || fence.areaId !== call.data.areaId) return refuse(500, '电子围栏不存在')
    fences(call.world).save(vehicle, fenceOf(vehicle, call.data), call.now)
  },
})

/**
 * The area id comes from the terminal, not from the request, so an update keeps the id and a
 * second add for the same vehicle produces the same one.
 */
function fenceOf(
  { carVin, terminalId }: Vehicle,
  { name, centerLng, centerLat, centerRadius, state }: DataRecord,
): Fence {
  // A missing radius and a radius of 0 are both refused.
  if (!asNumber(centerRadius)) return refuse(500, '围栏半径不能为空')
  return {
    areaId: `a${terminalId}`,
    name: asText(name),
    carVin,
    centerLng: asNumber(centerLng),
    centerLat: asNumber(centerLat),
    centerRadius: asNumber(centerRadius),
    state: asNumber(state),
  }
}

function fenceIn({ world }: Scene): void {
  const [vehicle] = vehicles(world).all
  if (!vehicle) return
  // The centre is where the first vehicle is on its ride at the world's current time.
  const { lng: centerLng, lat: centerLat } = toPosition(vehicle.ride.at(world.now).point)
  fences(world).save(
    vehicle,
    fenceOf(vehicle, { centerLng, centerLat, centerRadius: 2500, state: 1 }),
    world.now,
  )
}

export const examples: Examples = {
  'pages/baseInfo/setDeviceFence/setDeviceFence': [{ name: 'new' }, { name: 'saved', prepare: fenceIn }],
}
