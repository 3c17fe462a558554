import { isCancelled, isUnanswered } from '@/kit/failure'
import { remedyFor } from './showFailure'

/**
 * For the `catch` of a change. What was refused may have been changed or deleted elsewhere, so `reload` shows how it is
 * now. Not after a lost answer, nor when a login is needed.
 *
 *     await deleteDraft(id).catch(afterRefusal(drafts.update))
 */
export function afterRefusal(reload: () => unknown): (reason: unknown) => never {
  return (reason) => {
    if (!isUnanswered(reason) && !isCancelled(reason) && !remedyFor(reason)) void reload()
    throw reason
  }
}
