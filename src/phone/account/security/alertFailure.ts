import { failureText } from '@/kit/failure'
import { alert } from '@/kit/feedback'
import { remedyFor } from '@/kit/state'

/**
 * A dialog instead of a toast: the rider must not miss that the account is unchanged. Of a lapsed session they are told
 * already, and a dialog would lie over the login.
 */
export function alertFailure(reason: unknown): void {
  const text = remedyFor(reason) ? '' : failureText(reason)
  if (text) void alert(text)
}
