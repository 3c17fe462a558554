import { isUnanswered } from '@/kit/failure'
import { trackLogin } from '@/kit/login'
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
   * Asks the back-end for the state, which nobody else knows after a lost response. A `send` that can only toggle would
   * also do the opposite of what was tapped where the page's state is old.
   */
  read?: () => Promise<boolean | undefined>
  /** Whether a response fits the state that the page had. With it, `read` is called only when something is amiss. */
  fits?: (result: Result, isOn: boolean) => boolean
  /** Runs once nothing waits any more. What the page was loading meanwhile may have the state from before. */
  onSettled?: () => unknown
}

/** Some members' states can't be read. But without an answer, nothing may be sent that could undo itself. */
function unlessUnanswered(reason: unknown): undefined {
  if (isUnanswered(reason)) throw reason
}

interface Queue {
  /** The state that the last tap asked for. */
  target: boolean
  isLoggedIn: () => boolean
}

/** The taps that are being sent, by key. */
const queues = new Map<string, Queue>()
/** Keys whose last request failed, perhaps only on its way back. */
const unconfirmed = new Set<string>()

/**
 * An optimistic toggle for likes, follows and switches: a tap shows at once, and one request at a time is sent until
 * the back-end has the last tapped state. A failure takes the change back and is shown. The first tap resolves with
 * the last response; taps that came meanwhile, and failed ones, resolve with undefined. What waits ends with the login.
 */
export async function quickTap<Result>(tap: QuickTap<Result>): Promise<Result | undefined> {
  const { key, isOn, show, send, read, fits, onSettled } = tap
  const running = queues.get(key)
  if (running?.isLoggedIn()) {
    running.target = !isOn
    show(!isOn)
    return undefined
  }

  const queue: Queue = { target: !isOn, isLoggedIn: trackLogin() }
  queues.set(key, queue)
  show(!isOn)
  let confirmed = isOn
  /** A back-end whose state lags behind would otherwise be sent one toggle after another. */
  let isCorrected = false
  let result: Result | undefined

  async function deliver(target: boolean): Promise<void> {
    unconfirmed.add(key)
    try {
      result = await send(target)
      confirmed = target
      unconfirmed.delete(key)
      if (!read || isCorrected || fits?.(result, target) !== false) return
      isCorrected = true
      confirmed = (await read().catch(() => undefined)) ?? target
    } catch (reason) {
      // Without a response, the change may have been made all the same.
      const state = isUnanswered(reason) ? await read?.().catch(() => undefined) : undefined
      if (state === undefined) throw reason
      confirmed = state
      unconfirmed.delete(key)
      if (state !== target) throw reason
      result = undefined
    }
  }

  try {
    if (read && (unconfirmed.has(key) || !fits)) {
      confirmed = (await read().catch(unlessUnanswered)) ?? isOn
      unconfirmed.delete(key)
    }
    while (queue.isLoggedIn() && queue.target !== confirmed) {
      const { target } = queue
      await deliver(target)
      // The operation has told every list what it did, and a later tap may want something else.
      if (queue.isLoggedIn() && queue.target !== target) show(queue.target)
    }
    return queue.isLoggedIn() ? result : undefined
  } catch (reason) {
    if (!queue.isLoggedIn()) return undefined
    if (queue.target !== confirmed) show(confirmed)
    showFailure(reason)
    return undefined
  } finally {
    if (queues.get(key) === queue) {
      queues.delete(key)
      void onSettled?.()
    }
  }
}
