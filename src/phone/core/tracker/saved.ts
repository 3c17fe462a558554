import { asRecords, type DataRecord } from '@/kit/data'
import { failureText } from '@/kit/failure'
import { phoneStorage } from '@/kit/storage'

/** Events that wait, and those that are on their way. */
export type Place = '_trk' | '_trk_if'

export function log(text: string): void {
  console.warn(`[TrackUtil] ${text}`)
}

export function readEvents(place: Place): DataRecord[] {
  try {
    return asRecords(phoneStorage.get(place))
  } catch (reason) {
    log(`read storage failed, key=${place}, err=${failureText(reason)}`)
    return []
  }
}

export function saveEvents(place: Place, events: DataRecord[]): void {
  try {
    if (events.length) phoneStorage.set(place, events)
    else phoneStorage.remove(place)
  } catch (reason) {
    log(`write storage failed, key=${place}, err=${failureText(reason)}`)
  }
}
