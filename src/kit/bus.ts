import { type Handler, callListener } from './emitter'
import { currentOwner, endWithOwner } from './pages/current'

/**
 * Event name -> the values that it carries. The file that emits an event declares it:
 *
 *     declare module '@/kit/bus' {
 *       interface BusEvents {
 *         tripDeleted: [id: string]
 *       }
 *     }
 */
export interface BusEvents {}

type EventName = keyof BusEvents

interface Listener {
  /** A method, so that it can hold the handler of any event. */
  handler(...values: unknown[]): void
  owner?: object
  once: boolean
}

const listeners = new Map<EventName, Listener[]>()

function listen(name: EventName, listener: Listener): () => void {
  const stop = () => remove(name, (other) => other === listener)
  listeners.set(name, [...(listeners.get(name) ?? []), listener])
  endWithOwner(stop)
  return stop
}

function remove(name: EventName, matches: (listener: Listener) => boolean): void {
  listeners.set(name, listeners.get(name)?.filter((listener) => !matches(listener)) ?? [])
}

/** App-wide events, without replay. A listener that a page or component adds is removed when that ends. */
export const bus = {
  on<Name extends EventName>(name: Name, handler: Handler<BusEvents[Name]>): () => void {
    return listen(name, { handler, owner: currentOwner(), once: false })
  },
  once<Name extends EventName>(name: Name, handler: Handler<BusEvents[Name]>): () => void {
    return listen(name, { handler, owner: currentOwner(), once: true })
  },
  /** Without a handler, removes the calling page's or component's listeners for this event, and nobody else's. */
  off<Name extends EventName>(name: Name, handler?: Handler<BusEvents[Name]>): void {
    const owner = currentOwner()
    remove(name, (listener) => (handler ? listener.handler === handler : listener.owner === owner))
  },
  emit<Name extends EventName>(name: Name, ...values: BusEvents[Name]): void {
    for (const listener of listeners.get(name) ?? []) {
      if (listener.once) remove(name, (other) => other === listener)
      callListener<unknown[]>(listener.handler, ...values)
    }
  },
}
