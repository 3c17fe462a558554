import { isUnanswered } from '@/kit/failure'
import { showFailure } from './showFailure'

export interface QuickTap<Result> {
  /** Names what is switched, such as "follow:7". Taps with the same key share one queue, wherever they come from. */
  key: string
  /** The state before the tap. */
  isOn: boolean
  /** May be called for the state that already shows. */
  show: (isOn: boolean) => void
  /** Sends the change to the back-end. */
  send: (isOn: boolean) => Promise<Result>
  /**
   * Asks the back-end for the state. For a `send` that can only toggle, and would do the opposite of what was tapped
   * where the page's state is old.
   */
  read?: () => Promise<boolean | undefined>
  /** Whether a response fits the state that the page had. With it, `read` is called only when something is amiss. */
  fits?: (result: Result, isOn: boolean) => boolean
}

/** Some members' states can't be read. But without an answer, nothing may be sent that could undo itself. */
function unlessUnanswered(reason: unknown): undefined {
  if (isUnanswered(reason)) throw reason
}

/** By key, the state that the last tap asked for. */
const targets = new Map<string, boolean>()
/** Keys whose last request failed, perhaps only on its way back. */
const unconfirmed = new Set<string>()

/**
 * An optimistic toggle for likes, follows and switches: a tap shows at once, and one request at a time is sent until
 * the back-end has the last tapped state. A failure takes the change back and is shown. The first tap resolves with
 * the last response; taps that came meanwhile, and failed ones, resolve with undefined.
 */
export async function quickTap<Result>(tap: QuickTap<Result>): Promise<Result | undefined> {
  const { key, isOn, show, send, read, fits } = tap
  const isBusy = targets.has(key)
  targets.set(key, !isOn)
  show(!isOn)
  if (isBusy) return undefined

  let confirmed = isOn
  /** A back-end whose state lags behind would otherwise be sent one toggle after another. */
  let isCorrected = false
  const wish = () => targets.get(key) ?? confirmed
  let result: Result | undefined
  try {
    if (read && (unconfirmed.has(key) || !fits)) {
      confirmed = (await read().catch(unlessUnanswered)) ?? isOn
      unconfirmed.delete(key)
    }
    for (let target = wish(); target !== confirmed; target = wish()) {
      unconfirmed.add(key)
      result = await send(target)
      unconfirmed.delete(key)
      confirmed = target
      if (read && !isCorrected && fits?.(result, target) === false) {
        isCorrected = true
        confirmed = (await read().catch(() => undefined)) ?? target
      }
      // The operation has told every list what it did, and a later tap may want something else.
      if (wish() !== target) show(wish())
    }
    return result
  } catch (reason) {
    if (targets.get(key) !== confirmed) show(confirmed)
    showFailure(reason)
    return undefined
  } finally {
    targets.delete(key)
  }
}
