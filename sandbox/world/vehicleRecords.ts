/*
 * Turns a vehicle into the records that a client reads: a row of the list, the detail and the live
 * state. They are computed anew at each call from the vehicle, its ride and a given time. Mileage
 * and fuel add the distance of the current ride to the values held from before it.
 */
import type { DataRecord } from '@/kit/data'
import type { Model } from './models'
import { settingsOf } from './tasks'
import { DAY, MINUTE, timeText } from './time'
import { toPosition } from './town/town'
import type { Vehicle } from './vehicles'
import type { World } from './world'

/** A row of the rider's vehicle list. */
export function baseRecord(vehicle: Vehicle, origin: string): DataRecord {
  // A serviceUntil of 0 means no service yet and gives an empty date. A service that has ended
  // keeps its date and still counts as enabled here; daysLeft tells that it is over.
  const { model, colour } = vehicle
  return {
    carUuid: vehicle.carUuid,
    carVin: vehicle.carVin,
    terminalId: vehicle.terminalId,
    tboxId: vehicle.tboxId,
    carNo: vehicle.carNo,
    nickName: vehicle.nickName,
    carModelId: model.modelId,
    carModelName: shortName(model),
    carModelNameReal: model.modelName,
    carAppearanceUrls: `${origin}/sandbox/pictures/motorcycle-${colour.paint}.svg`,
    carAppearanceName: colour.name,
    userCarUseState: vehicle.current ? 1 : 0,
    businessStatus: vehicle.delivered ? 4 : 3,
    webServiceDate: vehicle.serviceUntil ? timeText(vehicle.serviceUntil) : '',
    webServiceEnabled: vehicle.serviceUntil ? 1 : 0,
  }
}

/** The model and its picture come only with the list. */
export function detailRecord(vehicle: Vehicle, world: World): DataRecord {
  const { carUuid, carVin, terminalId, tboxId, carNo, nickName, serviceUntil } = vehicle
  // Kilometres to the next multiple of 4000, from 4000 down to 1: a mileage of 8426 leaves 3574.
  const nextService = 4000 - (mileage(vehicle, world.now) % 4000)
  return {
    carUuid,
    carVin,
    terminalId,
    tboxId,
    carNo,
    nickName,
    webServiceDate: serviceUntil ? timeText(serviceUntil) : '',
    ...settingsOf(vehicle, world),
    webServiceResidue: daysLeft(vehicle, world.now),
    lfMainMileageTag: nextService,
    oilMileage100Tag: (100 / vehicle.model.reach).toFixed(1),
    maintainInfos: [
      {
        id: 1,
        mainTypeStr: '常规保养',
        mainStatusStr: nextService < 500 ? '即将到期' : '未到期',
        mainMileageStr: nextService,
      },
      {
        id: 2,
        mainTypeStr: '链条保养',
        mainStatusStr: '即将到期',
        mainMileageStr: 120 + (nextService % 380),
      },
      { id: 3, mainTypeStr: '首次保养', mainStatusStr: '已到期', mainMileageStr: 0 },
    ],
  }
}

/** What the terminal reported last: every few seconds on the road, at a stop, and every few minutes when parked. */
export function liveRecord(vehicle: Vehicle, now: number): DataRecord {
  const { ride, model, asleepSince } = vehicle
  // A sleeping vehicle stays at the moment it went offline. A parked one reports at full five
  // minutes, but not from before it stopped: after a stop at 10:02 it shows 10:02 until 10:05.
  // Position, fuel and mileage are all taken at this moment, so they agree.
  const reported = asleepSince ?? (ride.moving ? now : Math.max(ride.stoppedAt, now - (now % (5 * MINUTE))))
  const { point, heading, speed } = ride.at(reported)
  const { lng, lat } = toPosition(point)
  // In percent of a tank: 40 kilometres with a tank that lasts 400 add 40,000 / 10 / 400, which is
  // 10.
  const used = vehicle.fuelUsed + ride.metres(reported) / 10 / (model.tank * model.reach)
  // The remainder works like filling up, as the level goes from 12 back to 100. With 38 used it is
  // 62, which shows as 4 of 6 bars.
  const oil = Math.round(100 - (used % 88))
  return {
    carUuid: vehicle.carUuid,
    carVin: vehicle.carVin,
    carModelName: shortName(model),
    openStatusVal: ride.moving ? 1 : 0,
    lgTag: String(lng),
    ltTag: String(lat),
    dirTag: Math.round(heading),
    speedTag: Math.round(speed),
    gpsDataTimeTag: timeText(reported),
    signalIntensityNumTag: asleepSince ? 0 : 4 + Math.round(Math.sin(reported / 20_000)),
    oilPercentageTag: oil,
    selfFuelGridNumberStr: String(Math.ceil((oil / 100) * 6)),
    totalGridNumTag: 6,
    batteryVoltageTag: (ride.moving ? 13.9 + 0.2 * Math.sin(reported / 9000) : 12.6).toFixed(1),
    relTotalMileageTag: mileage(vehicle, reported),
    lastReportStatus: asleepSince ? 0 : 1,
  }
}

function mileage(vehicle: Vehicle, now: number): number {
  return Math.round(vehicle.mileage + vehicle.ride.metres(now) / 1000)
}

/** Whole days of connected service left; below 0 once it has ended. */
function daysLeft(vehicle: Vehicle, now: number): number {
  // Rounded down, so a service that ended an hour ago gives -1 and not 0.
  return Math.floor((vehicle.serviceUntil - now) / DAY)
}

export function shortName(model: Model): string {
  // Leaves out the first word of the full name.
  return model.modelName.split(' ').slice(1).join(' ')
}
