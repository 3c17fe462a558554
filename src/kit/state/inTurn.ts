import { Cancelled } from '@/kit/failure'
import { trackLogin } from '@/kit/login'

/** The last task of each key. */
const last = new Map<string, Promise<unknown>>()

/**
 * Runs a task once the one before with the same key has ended, whatever came of it and wherever it began. For a change
 * that depends on the state which it looks up first. What still waits is cancelled when the login ends.
 */
export function inTurn<Result>(key: string, task: () => Promise<Result>): Promise<Result> {
  const isLoggedIn = trackLogin()
  const result = Promise.allSettled([last.get(key)]).then(() => {
    if (!isLoggedIn()) throw new Cancelled()
    return task()
  })
  last.set(key, result)
  return result
}
