import { delay } from '@/kit/delay'

let lastTurn = Promise.resolve()

/**
 * Lets pictures start one in each task. The browser puts visible pictures before timers, so a screenful that comes
 * from its cache at once would hold up the page that a tap opens.
 */
export function pictureTurn(): Promise<void> {
  return (lastTurn = lastTurn.then(() => delay(0)))
}
