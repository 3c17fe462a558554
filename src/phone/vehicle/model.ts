import { clamp } from '@/kit/clamp'
import { t } from '@/kit/text'
import type { CarDetailInfo, CarModalConfig, CarRealTimeData } from '@/phone/core/vehicleRecords'
import type { LookupStatus } from '@/phone/store/vehicle'

/** What the tab can show: the rider's vehicle, or the reason why not. */
export type Situation = 'vehicle' | 'loading' | 'failed' | 'loggedOut' | 'noVehicle'

export function situationOf(known: {
  isLoggedIn: boolean
  hasVehicle: boolean
  lookupStatus: LookupStatus
  isAwaitingLiveData: boolean
}): Situation {
  if (known.hasVehicle) return known.isAwaitingLiveData ? 'loading' : 'vehicle'
  if (!known.isLoggedIn) return 'loggedOut'
  return ({ pending: 'loading', loaded: 'noVehicle', failed: 'failed' } as const)[known.lookupStatus]
}

export const showsDemo = (situation: Situation): boolean =>
  situation === 'loggedOut' || situation === 'noVehicle'

/** The text of the button that takes the key's place; undefined while there is or may be a vehicle. */
export function nextStepText(situation: Situation): string | undefined {
  if (situation === 'vehicle' || situation === 'loading') return undefined
  return t({ loggedOut: 'vehicle.logIn', noVehicle: 'vehicle.bind', failed: 'vehicle.retry' }[situation])
}

/** True also while the model's features are unknown. */
export const canLock = ({ modelId, bluetAutomaticSwitchLock }: CarModalConfig): boolean =>
  !modelId || bluetAutomaticSwitchLock === true

const RENEWAL_REMINDER_DAYS = 30

/** The days of connected service left, once they are few enough for a reminder. */
export function daysToRemindOf({ webServiceResidue: days }: CarDetailInfo): number | undefined {
  return days !== undefined && days <= RENEWAL_REMINDER_DAYS ? days : undefined
}

/** "" hides an icon. */
export interface StatusIcons {
  /** Bars of the vehicle's mobile signal, from 0 to 5. */
  lteIcon: number | ''
  blueIcon: 'on' | 'off' | ''
  lockIcon: 'lock' | 'unlock' | 'unknown' | ''
}

export const DEMO_ICONS: StatusIcons = { lteIcon: 5, blueIcon: 'on', lockIcon: 'lock' }
export const NO_ICONS: StatusIcons = { lteIcon: '', blueIcon: '', lockIcon: '' }

export interface KeyLink {
  connectedState: boolean
  vehicleLockStatus: boolean | null
}

/** What the vehicle says over Bluetooth wins over the back-end's record. Undefined when neither knows. */
export function isLocked({ openStatusVal }: CarRealTimeData, link?: KeyLink): boolean | undefined {
  if (link?.connectedState && link.vehicleLockStatus !== null) return link.vehicleLockStatus
  return openStatusVal === undefined ? undefined : openStatusVal !== 1
}

export function statusIcons(live: CarRealTimeData, model: CarModalConfig, link: KeyLink): StatusIcons {
  const locked = isLocked(live, model.bluetAutomaticSwitchLock ? link : undefined)
  const hasKey = model.bluetAutomaticSwitchLock || model.bluetFindCar
  return {
    lteIcon: live.signalIntensityNumTag ?? '',
    blueIcon: hasKey ? (link.connectedState ? 'on' : 'off') : '',
    lockIcon: locked === undefined ? 'unknown' : locked ? 'lock' : 'unlock',
  }
}

/** How old the live data is, and why if it isn't being updated. `age` is "" when none has come. */
export function freshnessText(data: { age: string; isOnline: boolean; isUnreachable: boolean }): string {
  const { age, isOnline, isUnreachable } = data
  if (!age) return isUnreachable ? t('vehicle.unreachable') : ''
  if (!isOnline) return t('vehicle.offline', { age })
  return t(isUnreachable ? 'vehicle.unreachableSince' : 'vehicle.updated', { age })
}

export interface Fuel {
  percentage: number
  litBars: number
  totalBars: number
}

/** Some vehicles report only the bars, others only the percentage. */
export function fuelOf({ val, max }: { val: number; max: number }, reported?: number): Fuel {
  const percentage = clamp(Math.round(reported ?? (100 * val) / max), 0, 100)
  return { percentage, litBars: val || Math.round((percentage * max) / 100), totalBars: max }
}

export const reportsFuel = (live: CarRealTimeData): boolean =>
  (live.selfFuelGridNumberStr ?? live.oilPercentageTag) !== undefined

export interface MonthStat {
  /** In kilometres. */
  mileageThisMonth: string
  /** With its unit: "12.5h" or "45min". */
  driveTimeThisMonth: string
}

export interface Figure {
  val: string | number
  unit: string
}

export function monthFigures(stat?: MonthStat): Record<keyof MonthStat, Figure> {
  const { mileageThisMonth = '', driveTimeThisMonth = '' } = stat ?? {}
  const missing = stat ? 0 : '--'
  return {
    mileageThisMonth: { val: mileageThisMonth || missing, unit: 'km' },
    driveTimeThisMonth: {
      val: driveTimeThisMonth.replace(/h|min/g, '') || missing,
      unit: driveTimeThisMonth.replace(/[\d.]+/g, '') || 'h',
    },
  }
}

export function distanceText(kilometres: number): string {
  return kilometres < 1
    ? t('vehicle.metres', { n: Math.round(kilometres * 100) * 10 })
    : t('vehicle.kilometres', { n: kilometres.toFixed(kilometres < 10 ? 1 : 0) })
}
