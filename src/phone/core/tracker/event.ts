import { getCurrentPages } from '@/kit/pages'
import { systemInfo } from '@/kit/system'
import { UserUtil } from '../http'

/** Primitives only, so that no record with a secret in it is reported by accident. */
export type EventProps = Record<string, string | number | boolean>

export type TrackEvent = {
  /** Tells events apart on this phone; never sent. */
  _localId: string
  event_id: string
  uid: string
  /** The current vehicle's terminal id. */
  tid: string
  page: string
  /** Milliseconds since 1970. */
  ts: number
  ver: string
  pf: string
  props: EventProps
}

let counter = 0

export function createEvent(name: string, terminalId: string, props: EventProps = {}): TrackEvent {
  const { appVersion, os } = systemInfo()
  return {
    _localId: localId(),
    event_id: name,
    uid: UserUtil.get()?.userId ?? '',
    tid: terminalId,
    page: currentRoute(),
    ts: Date.now(),
    ver: appVersion,
    pf: os,
    props,
  }
}

export function currentRoute(): string {
  return getCurrentPages().at(-1)?.route ?? ''
}

function localId(): string {
  counter = (counter % 999_999) + 1
  const random = Math.random().toString(36).slice(2, 8).padEnd(6, '0')
  return [Date.now().toString(36), counter.toString(36), random].join('_')
}
