import { networkAtRest } from './network'

let queue: Promise<unknown> = Promise.resolve()

/**
 * Loads code that the shown screen doesn't need: once that screen stands and the network rests, and one part after the
 * other, so that a tap's own code hasn't to wait for them. Never fails.
 */
export function loadAhead(load: () => Promise<unknown>): Promise<unknown> {
  return (queue = queue
    .then(networkAtRest)
    .then(load)
    .catch(() => {}))
}
