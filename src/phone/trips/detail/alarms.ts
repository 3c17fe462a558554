import acceleration from './pictures/acceleration.svg'
import deceleration from './pictures/deceleration.svg'
import lean from './pictures/lean.svg'

/** The driving events that a trip's map marks; `name` is a text key. */
export const ALARM_KINDS = [
  { kind: 'acceleration', name: 'common.rapidlyAccelerate', icon: acceleration },
  { kind: 'deceleration', name: 'common.fastDeceleration', icon: deceleration },
  { kind: 'lean', name: 'app.yawan', icon: lean },
] as const

export interface AlarmPoint {
  id: string
  lng: number
  lat: number
  name: string
  icon: string
}
