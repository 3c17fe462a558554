import { asText } from '@/kit/data'
import { HOUR, timeText } from '../time'
import { part, type World } from '../world'

// The parcels of prizes and of the points shop.

export const CARRIER = { delivery_name: '速达快递', ShipperCode: 'SD' }

export interface Parcel {
  /** The tracking number. */
  id: string
  sentAt: number
  receivedAt?: number
}

const STATIONS: [hours: number, text: string][] = [
  [0, '杭州仓已揽收'],
  [5, '快件已到达杭州转运中心'],
  [19, '快件已到达派送网点'],
  [23, '快递员正在派送，请保持电话畅通'],
]

const parcels = part(() => new Map<string, Parcel>())

export function sendParcel(world: World, sentAt: number): Parcel {
  const parcel = { id: `SD${1_480_027_310 + parcels(world).size}`, sentAt }
  parcels(world).set(parcel.id, parcel)
  return parcel
}

/** The steps that a parcel has taken so far, the oldest first. */
export function tracesOf(world: World, id: unknown) {
  const { sentAt = Infinity, receivedAt } = parcels(world).get(asText(id)) ?? {}
  const steps = STATIONS.map(([hours, text]) => ({ text, time: sentAt + hours * HOUR })).filter(
    ({ time }) => time <= (receivedAt ?? world.now),
  )
  if (receivedAt) steps.push({ text: '快件已签收，感谢使用', time: receivedAt })
  return steps.map(({ text, time }) => ({ AcceptTime: timeText(time), AcceptStation: text }))
}
