/*
 * Manages the rider's garage: listing, binding, renaming and releasing vehicles, their live data
 * and settings, and the catalogue of models. ownVehicle is the gate for requests about a
 * particular vehicle, here and in the trip, task and upgrade handlers. Changes are made directly
 * on the world's vehicle objects, so later requests see them at once. The situations alter the
 * same objects to bring about states such as sleep or an expired service.
 */
import { asNumber, asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, open, refuse, reply, type Reply, type RiderCall, type Situations } from '../frame'
import { page } from '../paging'
import { model, models } from '../world/models'
import { remoteTasks, settingsOf } from '../world/tasks'
import { DAY, HOUR } from '../world/time'
import { baseRecord, detailRecord, liveRecord } from '../world/vehicleRecords'
import { type Vehicle, vehicles } from '../world/vehicles'

/** The vehicle with that id. Refuses the request unless it is the rider's own. */
export function ownVehicle({ world, rider }: RiderCall, id: unknown): Vehicle {
  // The id may be a VIN, a terminal id or a carUuid, depending on the handler. An unknown id and
  // someone else's vehicle get the same refusal, so the answer does not reveal which it was.
  const vehicle = vehicles(world).find(id)
  return vehicle?.bindUserId === rider.userId ? vehicle : refuse(500, '车辆不存在或未绑定')
}

/** A success whose message the app shows to the rider. */
export const confirmation = (message: string): Reply => reply({ code: 200, message, data: null })

export default answers({
  'POST /openApi/cars/getCarsByAppUser': ({ data, rider, world, origin }) => {
    const own = vehicles(world).of(rider)
    // 1 asks for the vehicle in use; other values return the whole garage.
    const rows = asNumber(data.userCarUseState) === 1 ? own.filter((vehicle) => vehicle.current) : own
    return page(
      rows.map((vehicle) => baseRecord(vehicle, origin)),
      data,
    )
  },
  'POST /openApi/cars/queryAllCarByPage': ({ data, world, origin }) => {
    // Looks through all vehicles, not just the rider's, and needs the exact VIN.
    const found = vehicles(world).all.filter((vehicle) => vehicle.carVin === data.carVin)
    return page(
      found.map((vehicle) => baseRecord(vehicle, origin)),
      data,
    )
  },
  'GET /openApi/cars/detailInfoExt': (call) => detailRecord(ownVehicle(call, call.data.carUuid), call.world),
  'POST /openApi/car/modifyUseState': (call) => {
    vehicles(call.world).makeCurrent(ownVehicle(call, call.data.vin), call.rider)
  },
  'POST /openApi/cars/updateNormalInfo': (call) => {
    const { carVin, carNo, nickName } = call.data
    // Writes both fields each time, so a caller that changes one has to send the other along.
    Object.assign(ownVehicle(call, carVin), { carNo: asText(carNo), nickName: asText(nickName) })
    return confirmation('保存成功')
  },
  'POST /openApi/userCarBind/v2/bindCarByVin': ({ data, rider, world }) => {
    const vehicle = vehicles(world).find(data.carVin ?? data.vin)
    // An undelivered vehicle is answered like an unknown one. The next test refuses a vehicle that
    // has an owner, even if that is the same rider.
    if (!vehicle?.delivered) return refuse(500, '未查询到车辆信息')
    if (vehicle.bindUserId) return refuse(500, '该车辆已被绑定')
    return vehicles(world).bind(vehicle, rider)
  },
  'POST /openApi/user/unbind/car': (call) => vehicles(call.world).unbind(ownVehicle(call, call.data.vin)),

  'POST /openApi/converge/getRecentlyDataByVins': ({ data, rider, world, now }) => {
    const vins = asText(data.vins).split(',')
    const own = vehicles(world).of(rider)
    // Starts from the rider's own vehicles, so foreign or unknown VINs are left out without an
    // error.
    return own.filter((vehicle) => vins.includes(vehicle.carVin)).map((vehicle) => liveRecord(vehicle, now))
  },
  'POST /openApi/cars/app/v1/getTerParamValList': (call) => {
    const vehicle = ownVehicle(call, call.data.terminalId)
    // The default of 1 applies just where a setting is undefined; a stored 0 stays 0.
    const { SENSOR_UNLOCK_FUNC = 1, PHY_NFC_CARD_SWITCH = 1 } = settingsOf(vehicle, call.world)
    return [
      { terminalId: vehicle.terminalId, paramCodeToValMap: { SENSOR_UNLOCK_FUNC, PHY_NFC_CARD_SWITCH } },
    ]
  },
  'POST /openApi/carPushSet/save': (call) => {
    // The id finds the vehicle and alarmTypesStr is left out; the remaining fields are merged into
    // the settings. Switches that were not sent keep their value.
    const { id, alarmTypesStr: _, ...switches } = call.data
    Object.assign(ownVehicle(call, id).settings, switches)
    return confirmation('保存成功')
  },

  'POST /openApi/carModel/queryCarModelExtend': ({ data }) => {
    const found = model(data.modelId)
    return found ? { modelId: found.modelId, ...found.features } : refuse(500, '车型不存在')
  },
  'POST /openApi/carModel/queryPage': open(({ data }) => page(modelTree(), data)),
  'POST /openApi/carModel/detailImg': open(({ data, origin }) =>
    (model(data.modelId ?? data.carModelId)?.colours ?? []).map(({ name, paint }) => ({
      id: paint,
      imgName: name,
      imgUrls: `${origin}/sandbox/pictures/motorcycle-${paint}.svg`,
    })),
  ),
  'POST /openApi/commonImage/queryList': open(({ origin }) => [
    { url: `${origin}/sandbox/pictures/motorcycle-grey.svg` },
  ]),
})

/** Series (3), displacement (2) and model (1), each with the id of its parent. */
function modelTree() {
  // The set drops repeats but keeps the order of first appearance, which matters because the
  // position becomes part of the ids.
  const series = [...new Set(models.map((entry) => entry.series))]
  // Each series gets one displacement entry of the same name, which its models hang from. For
  // models of series X, Y and X, the groups are g0 and g1, and the third model has the parent g0.
  return [
    ...series.flatMap((name, index) => [
      { modelId: `s${index}`, modelName: name, modelLevel: 3, modelParent: '' },
      { modelId: `g${index}`, modelName: name, modelLevel: 2, modelParent: `s${index}` },
    ]),
    ...models.map(({ modelId, modelName, series: name }) => ({
      modelId,
      modelName,
      modelLevel: 1,
      modelParent: `g${series.indexOf(name)}`,
    })),
  ]
}

export const situations: Situations = {
  'vehicle asleep': (world) => {
    // Each ride is stopped first, so no vehicle is both moving and asleep. A sleeping vehicle also
    // fails the network condition for upgrades.
    for (const vehicle of vehicles(world).all) {
      vehicle.ride.stop(world.now)
      vehicle.asleepSince = world.now - 9 * HOUR
    }
  },
  'vehicle wakes': (world) => vehicles(world).all.forEach((vehicle) => remoteTasks(world).wake(vehicle)),
  'vehicle parked': (world) => vehicles(world).all.forEach((vehicle) => vehicle.ride.stop(world.now)),
  'service expired': (world) =>
    vehicles(world).all.forEach((vehicle) => (vehicle.serviceUntil = world.now - 3 * DAY)),
  'no vehicle': (world) => vehicles(world).all.forEach((vehicle) => vehicles(world).unbind(vehicle)),
  'remote tasks fail': (world) => {
    remoteTasks(world).failing = true
  },
}

/**
 * Undefined in a world without vehicles, which is why the queries below fall back to empty text.
 */
const firstVehicle = ({ world }: Scene) => vehicles(world).all[0]

export const examples: Examples = {
  'pages/baseInfo/myGarage/myGarage': [{}, { name: 'empty', situations: ['no vehicle'] }],
  'pages/baseInfo/deviceDetail/deviceDetail': {
    query: (scene) => ({ carUuid: firstVehicle(scene)?.carUuid ?? '' }),
  },
  'pages/baseInfo/bindingVehicles/confirmBind': {
    query: ({ world }) => ({ carVin: vehicles(world).bindable?.carVin ?? '' }),
  },
  'pages/baseInfo/bindingVehicles/confirmUnbind': {
    query: (scene) => ({ carVin: firstVehicle(scene)?.carVin ?? '' }),
  },
  'pages/baseInfo/setValuePage/setValuePage': { from: 'pages/home/userCar/carDetail', taps: ['app.carName'] },
}
