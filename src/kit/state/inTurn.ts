import { delay } from '@/kit/delay'
import { Cancelled } from '@/kit/failure'
import { trackLogin } from '@/kit/login'

/** On a dead connection a request may go without an answer for minutes, while the next try would get through. */
const MAX_WAIT_MS = 15_000

/** When the last task of each key has ended. */
const ends = new Map<string, Promise<void>>()

/**
 * Runs a task once the one before with the same key has ended, whatever came of it and wherever it began. For a change
 * that depends on the state which it looks up first. What still waits is cancelled when the login ends.
 */
export function inTurn<Result>(key: string, task: () => Promise<Result>): Promise<Result> {
  const isLoggedIn = trackLogin()
  const result = Promise.race([ends.get(key), delay(MAX_WAIT_MS)]).then(() => {
    if (!isLoggedIn()) throw new Cancelled()
    return task()
  })
  const end = Promise.allSettled([result]).then(() => {
    if (ends.get(key) === end) ends.delete(key)
  })
  ends.set(key, end)
  return result
}
