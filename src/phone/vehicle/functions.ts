import type { Component } from 'vue'
import IconUpgrade from '~icons/ph/arrow-circle-up'
import IconFind from '~icons/ph/bell-ringing'
import IconPastTrips from '~icons/ph/clock-counter-clockwise'
import IconRaces from '~icons/ph/flag-checkered'
import IconGarage from '~icons/ph/garage'
import IconCards from '~icons/ph/identification-card'
import IconPosition from '~icons/ph/map-pin'
import IconDetails from '~icons/ph/motorcycle'
import IconTrips from '~icons/ph/path'
import IconProjection from '~icons/ph/screencast'
import IconKeyLog from '~icons/ph/scroll'
import IconFence from '~icons/ph/shield-check'
import IconAlarms from '~icons/ph/siren'
import IconSettings from '~icons/ph/sliders-horizontal'
import IconTeam from '~icons/ph/users-three'
import IconDashcam from '~icons/ph/video-camera'
import { supports } from '@/kit/devices'
import type { SubRoute } from '@/phone/core/routes'
import type { CarModalConfig } from '@/phone/core/vehicleRecords'

export const ALARMS = '/pages/baseInfo/carMessage/carMessage'
export const BINDING = '/pages/baseInfo/bindingVehicles/bindingVehicles'
export const GARAGE = '/pages/baseInfo/myGarage/myGarage'
export const POSITION = '/pages/home/userCar/vehicleLocalization'
export const TRIPS = '/pages/home/userCar/historyCourse'
const UPGRADES = '/pages/baseInfo/deviceDetail/upgradeList'

/** An entry of the tab's grid: it opens `route` or runs `action`. */
export interface VehicleFunction {
  name: string
  icon: Component
  route?: SubRoute
  action?: 'find' | 'projection'
  /** Opens without a login or a vehicle. */
  isOpen?: boolean
}

/** The most used first. */
const functions: VehicleFunction[] = [
  { name: 'settings', icon: IconSettings, route: '/pages/home/userCar/carSetting' },
  { name: 'trips', icon: IconTrips, route: TRIPS },
  { name: 'fence', icon: IconFence, route: '/pages/baseInfo/setDeviceFence/setDeviceFence' },
  { name: 'team', icon: IconTeam, route: '/pages/teamRide/teamMap' },
  { name: 'races', icon: IconRaces, route: '/pages/raceCenter/index', isOpen: true },
  { name: 'dashcam', icon: IconDashcam, route: '/pages/dvr/index', isOpen: true },
  { name: 'upgrades', icon: IconUpgrade, route: UPGRADES },
  { name: 'cards', icon: IconCards, route: '/pages/baseInfo/nfc/list' },
  { name: 'pastTrips', icon: IconPastTrips, route: '/pages/home/userCar/pastTrip' },
  { name: 'find', icon: IconFind, action: 'find' },
  { name: 'projection', icon: IconProjection, action: 'projection' },
  { name: 'position', icon: IconPosition, route: POSITION },
  { name: 'alarms', icon: IconAlarms, route: ALARMS },
  { name: 'details', icon: IconDetails, route: '/pages/home/userCar/carDetail' },
  { name: 'myGarage', icon: IconGarage, route: GARAGE },
  { name: 'keyLog', icon: IconKeyLog, route: '/pages/home/userCar/logsPopup', isOpen: true },
]

/** Leaves out what the phone lacks, and what the vehicle's model is known not to support. */
export function functionsOf({ modelId, bluetFindCar, projectionNavigation }: CarModalConfig) {
  // The record of an older model leaves out what it can't do.
  const isOffered: Record<string, boolean> = {
    dashcam: supports.dashcam,
    keyLog: supports.key,
    find: supports.key && (!modelId || bluetFindCar === true),
    projection: supports.projection && (!modelId || projectionNavigation === true),
  }
  return functions.filter(({ name }) => isOffered[name] ?? true)
}
