import { showFailure } from '@/community/ui/failure'

export interface QuickTap<Answer> {
  /** Names what is switched, such as "follow:7": taps on it wait for each other wherever it shows. */
  key: string
  /** How it shows before the tap. */
  isOn: boolean
  show: (isOn: boolean) => void
  /** Asks the back-end for the change. */
  send: (isOn: boolean) => Promise<Answer>
}

/** The newest wish for each thing that is being switched. */
const wishes = new Map<string, boolean>()

/**
 * Likes, follows and collections: a tap shows at once, one request goes at a time, the newest wish follows it, and a
 * refusal takes the change back and says why. The first tap resolves with the last answer once all is as wished; taps
 * that came meanwhile, and refused ones, with nothing.
 */
export async function quickTap<Answer>(tap: QuickTap<Answer>): Promise<Answer | undefined> {
  const { key, isOn, show, send } = tap
  const isBusy = wishes.has(key)
  wishes.set(key, !isOn)
  show(!isOn)
  if (isBusy) return undefined

  let reached = isOn
  let answer: Answer | undefined
  try {
    for (let wish = !isOn; wish !== reached; wish = wishes.get(key) ?? reached) {
      answer = await send(wish)
      reached = wish
    }
    return answer
  } catch (reason) {
    if (wishes.get(key) !== reached) show(reached)
    showFailure(reason)
    return undefined
  } finally {
    wishes.delete(key)
  }
}
