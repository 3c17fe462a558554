import { number, record, text } from '@/kit/fields'
import { t } from '@/kit/text'
import type { LngLat } from '@/phone/core/geo'

export const readAlarm = record({
  id: text,
  alarmName: text,
  warnType: number,
  /** "YYYY-MM-DD HH:mm:ss" */
  beginTime: text,
  /** Both are 0 without a position. */
  lat: number,
  lng: number,
  extInfoStr: text,
  nickName: text,
  carModelName: text,
  /** Looked up when it is first needed. */
  address: text,
})
export type AlarmMessage = ReturnType<typeof readAlarm>

/** The alarms that are about a place, by type. */
const PLACE_ALARM_TEXTS: Record<number, string> = {
  62466: 'alarms.vibration',
  43: 'alarms.entered',
  44: 'alarms.left',
}

export function descriptionOf({ warnType, extInfoStr }: AlarmMessage): string {
  const key = PLACE_ALARM_TEXTS[warnType]
  return key ? t(key) : extInfoStr
}

export function placeOf({ warnType, lng, lat }: AlarmMessage): LngLat | undefined {
  return warnType in PLACE_ALARM_TEXTS && lng && lat ? [lng, lat] : undefined
}
