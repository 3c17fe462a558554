import { networkAtRest } from './network'
import { isAppHidden, onAppShow } from './system/lifecycle'

let queue: Promise<unknown> = Promise.resolve()

/**
 * Loads code that the shown screen doesn't need: once that screen stands and the network rests, and one part after the
 * other, so that a tap's own code needn't wait for them. Nothing loads while the app is in the background. Never
 * fails.
 */
export function loadAhead(load: () => Promise<unknown>): Promise<unknown> {
  return (queue = queue
    .then(networkAtRest)
    .then(inForeground)
    .then(load)
    .catch(() => {}))
}

function inForeground(): Promise<void> | undefined {
  if (!isAppHidden()) return undefined
  return new Promise((resolve) => {
    const stop = onAppShow(() => {
      stop()
      resolve()
    })
  })
}
