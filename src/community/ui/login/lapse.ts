import { needsLogin } from '@/community/core/http'
import { showFailure } from '../failure'

/**
 * A `catch` handler for a member's page whose loads would only show "please log in", or poll in vain. It opens the
 * login and passes the failure on. It asks once, so that leaving the login doesn't lead straight back to it.
 */
export function useLoginOnLapse(): (reason: unknown) => never {
  let hasAsked = false
  return (reason) => {
    if (needsLogin(reason) && !hasAsked) showFailure(reason)
    hasAsked ||= needsLogin(reason)
    throw reason
  }
}
