import { type Handler, tell } from './emitter'
import { currentOwner, endWithOwner } from './pages/current'

interface Listener {
  handler: Handler
  owner?: object
  once: boolean
}

const listeners = new Map<string, Listener[]>()

function listen(name: string, handler: Handler, once: boolean): () => void {
  const listener = { handler, owner: currentOwner(), once }
  const stop = () => drop(name, (other) => other === listener)
  listeners.set(name, [...(listeners.get(name) ?? []), listener])
  endWithOwner(stop)
  return stop
}

function drop(name: string, isMeant: (listener: Listener) => boolean): void {
  listeners.set(name, listeners.get(name)?.filter((listener) => !isMeant(listener)) ?? [])
}

/** App-wide events, without replay. What a page or component listens to ends with it. */
export const bus = {
  on: (name: string, handler: Handler) => listen(name, handler, false),
  once: (name: string, handler: Handler) => listen(name, handler, true),
  /** Without a handler: all that the calling page or component listens to under this name, and nobody else's. */
  off(name: string, handler?: Handler): void {
    const owner = currentOwner()
    drop(name, handler ? (listener) => listener.handler === handler : (listener) => listener.owner === owner)
  },
  emit(name: string, ...values: unknown[]): void {
    for (const listener of listeners.get(name) ?? []) {
      if (listener.once) drop(name, (other) => other === listener)
      tell(listener.handler, ...values)
    }
  },
}
