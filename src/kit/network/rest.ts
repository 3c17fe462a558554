import { delay } from '@/kit/delay'

const IDLE_MS = 120
/** A timer that is later than this had to wait for other work, which may go on to ask for more. */
const MAX_DELAY_MS = 50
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

/** Resolves once network and processor have been idle for a moment, or after `MAX_WAIT_MS`. */
export async function networkAtRest(): Promise<void> {
  const end = Date.now() + MAX_WAIT_MS
  let isResting = false
  while (!isResting && Date.now() < end) {
    const [wasResting, startedBefore, begun] = [running === 0, started, Date.now()]
    await delay(IDLE_MS)
    const isBusy = Date.now() - begun > IDLE_MS + MAX_DELAY_MS
    isResting = wasResting && started === startedBefore && !isBusy
  }
}
