const LULL = 120
const LIMIT = 3000

let running = 0

/** Counts a transfer for as long as it runs. */
export function count(transfer: Promise<unknown>): void {
  running++
  const end = () => running--
  transfer.then(end, end)
}

/** Waits until no transfer has run for a moment, but not for long. */
export async function networkAtRest(): Promise<void> {
  const end = Date.now() + LIMIT
  let isResting = false
  while (!isResting && Date.now() < end) {
    const wasResting = running === 0
    await new Promise((resolve) => setTimeout(resolve, LULL))
    isResting = wasResting && running === 0
  }
}
