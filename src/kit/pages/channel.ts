/*
 * Connects two parties by a pair of lanes, one for each direction. What one end emits goes into
 * its outgoing lane, which the other end listens to. A message without a listener waits there and
 * is delivered, in order, to the first one that registers for its name. Values are copied as they
 * are emitted, so later changes to a sender's plain data don't show at the receiver.
 */
import { type Handler, callListener } from '@/kit/emitter'
import type { Channel } from './messages'

interface Listener {
  handler: Handler
  once: boolean
}

/** One direction of a channel. Messages are queued until they have a listener. */
class Lane {
  private readonly listeners = new Map<string, Listener[]>()
  private readonly waiting = new Map<string, unknown[][]>()

  send(name: string, values: unknown[]): void {
    const listeners = this.listeners.get(name)
    if (!listeners?.length) {
      // An emptied listener list counts as none, so messages are queued again after the last
      // listener has gone.
      this.waiting.set(name, [...(this.waiting.get(name) ?? []), values])
      return
    }
    for (const listener of [...listeners]) {
      // Dropped before the call, so that a handler which causes the same message again isn't run a
      // second time.
      if (listener.once) this.drop(name, listener.handler)
      callListener(listener.handler, ...values)
    }
  }

  listen(name: string, handler: Handler, once = false): () => void {
    this.listeners.set(name, [...(this.listeners.get(name) ?? []), { handler, once }])
    const waiting = this.waiting.get(name) ?? []
    // Cleared first because `send` may queue again: with three messages waiting, a `once` listener
    // takes the first and the other two go back to waiting.
    this.waiting.delete(name)
    for (const values of waiting) this.send(name, values)
    return () => this.drop(name, handler)
  }

  drop(name: string, handler?: Handler): void {
    // Without a handler nothing passes the filter, so all listeners of that name go.
    const rest = this.listeners.get(name)?.filter((listener) => handler && listener.handler !== handler)
    this.listeners.set(name, rest ?? [])
  }
}

/** Returns the two ends of a channel. Both keep working after the page has closed. */
export function createChannel(): [Channel, Channel] {
  const there = new Lane()
  const back = new Lane()
  // The lanes are swapped for the second end: what one sends on, the other hears.
  return [end(there, back), end(back, there)]
}

function end(out: Lane, home: Lane): Channel {
  return {
    emit: (name, ...values) => out.send(name, values.map(copy)),
    on: (name, handler) => home.listen(name, handler),
    once: (name, handler) => home.listen(name, handler, true),
    off: (name, handler) => home.drop(name, handler),
  }
}

/** Lists and plain records are copied; files, functions and class instances are passed by reference. */
function copy(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(copy)
  if (typeof value !== 'object' || value === null || !isPlain(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, copy(member)]))
}

/**
 * An instance of a class has another prototype; copying its entries would lose its methods.
 */
function isPlain(value: object): boolean {
  const prototype: unknown = Object.getPrototypeOf(value)
  return prototype === Object.prototype || prototype === null
}
