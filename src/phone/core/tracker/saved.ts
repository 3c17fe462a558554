import { asRecords, type DataRecord } from '@/kit/data'
import { phoneStorage } from '@/kit/storage'

/** The storage keys of the queue and of the batch in flight. */
type EventsKey = '_trk' | '_trk_if'

export function log(text: string): void {
  console.warn(`[TrackUtil] ${text}`)
}

export function readEvents(key: EventsKey): DataRecord[] {
  return asRecords(phoneStorage.get(key))
}

export function saveEvents(key: EventsKey, events: DataRecord[]): void {
  if (!events.length) phoneStorage.remove(key)
  else if (!phoneStorage.set(key, events)) log(`write storage failed, key=${key}, err="full or denied"`)
}
