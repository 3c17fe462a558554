import { delay } from '@/kit/delay'

const IDLE_MS = 120
const MAX_WAIT_MS = 3000

let running = 0
let started = 0

/** Counts a transfer as running until it settles. */
export function trackTransfer(transfer: Promise<unknown>): void {
  running++
  started++
  const end = () => running--
  transfer.then(end, end)
}

/** Resolves once the network has been idle for a moment, or after `MAX_WAIT_MS`. */
export async function networkAtRest(): Promise<void> {
  const end = Date.now() + MAX_WAIT_MS
  let isResting = false
  while (!isResting && Date.now() < end) {
    const [wasResting, startedBefore] = [running === 0, started]
    await delay(IDLE_MS)
    isResting = wasResting && started === startedBefore
  }
}
