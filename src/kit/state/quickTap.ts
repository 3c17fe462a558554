import { showFailure } from './showFailure'

export interface QuickTap<Result> {
  /** Names what is switched, such as "follow:7". Taps with the same key share one queue, wherever they come from. */
  key: string
  /** The state before the tap. */
  isOn: boolean
  show: (isOn: boolean) => void
  /** Sends the change to the back-end. */
  send: (isOn: boolean) => Promise<Result>
}

/** By key, the state that the last tap asked for. */
const targets = new Map<string, boolean>()

/**
 * An optimistic toggle for likes, follows and switches: a tap shows at once, and one request at a time is sent until
 * the back-end has the last tapped state. A failure takes the change back and is shown. The first tap resolves with
 * the last response; taps that came meanwhile, and failed ones, resolve with undefined.
 */
export async function quickTap<Result>(tap: QuickTap<Result>): Promise<Result | undefined> {
  const { key, isOn, show, send } = tap
  const isBusy = targets.has(key)
  targets.set(key, !isOn)
  show(!isOn)
  if (isBusy) return undefined

  let confirmed = isOn
  let result: Result | undefined
  try {
    for (let target = !isOn; target !== confirmed; target = targets.get(key) ?? confirmed) {
      result = await send(target)
      confirmed = target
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
