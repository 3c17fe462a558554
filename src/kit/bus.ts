import { Emitter } from './emitter'

const events = new Emitter()

/** App-wide events, without replay. */
export const bus = {
  on: events.on.bind(events),
  once: events.once.bind(events),
  off: events.off.bind(events),
  emit: events.emit.bind(events),
}
