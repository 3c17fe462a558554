import { failureText } from '@/kit/failure'
import { alert } from '@/kit/feedback'

/** A dialog instead of a toast: the rider must not miss that the account is unchanged. */
export function alertFailure(reason: unknown): void {
  const text = failureText(reason)
  if (text) void alert(text)
}
