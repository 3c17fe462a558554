import { isCancelled, isUnanswered } from '@/kit/failure'
import { trackLogin } from '@/kit/login'

/** Changes whose last try had no answer. */
const unconfirmed = new Set<string>()

export interface Change<Result> {
  /** Names what is changed, such as "delete-trip:7". */
  name: string
  send: () => Promise<Result>
  /** Looks up whether the change holds. */
  isDone: () => Promise<boolean>
  /** It holds whoever has made it. What was deleted on another phone is deleted, although the back-end refuses to. */
  byAnyone?: boolean
}

/**
 * Sends a change that could be carried out although its answer is lost. Then the app looks up what is true, also when
 * the next try is refused, which may only say that it was done before. Resolves with undefined if the change holds.
 */
export async function settle<Result>({
  name,
  send,
  isDone,
  byAnyone,
}: Change<Result>): Promise<Result | undefined> {
  const isSameLogin = trackLogin()
  try {
    const result = await send()
    unconfirmed.delete(name)
    return result
  } catch (reason) {
    if (isUnanswered(reason)) unconfirmed.add(name)
    // To whoever has logged in meanwhile, everything of this user's would seem to be deleted.
    const isInDoubt = byAnyone ? !isCancelled(reason) && isSameLogin() : unconfirmed.has(name)
    if (!isInDoubt) throw reason
    const isHolding = await isDone().catch(() => undefined)
    if (isHolding !== undefined) unconfirmed.delete(name)
    if (!isHolding) throw reason
    return undefined
  }
}
