import { UserUtil } from '@/phone/core/http'

/**
 * Call the returned function before a request. Its result tells whether the response may be applied: no later
 * response has been, and neither the rider nor the `subject` has changed.
 */
export function responseGuard(subject: () => unknown = () => undefined): () => () => boolean {
  let sent = 0
  let applied = 0
  return () => {
    const number = ++sent
    const [userId, asked] = [UserUtil.get()?.userId, subject()]
    return () => {
      if (number < applied || UserUtil.get()?.userId !== userId || subject() !== asked) return false
      applied = number
      return true
    }
  }
}

export interface Reuse {
  /** A request for the same subject that was sent this recently is shared instead of repeated. */
  maxAgeMs?: number
}

/** Lets callers that start together, such as the launch and the first page, share one request. */
export function sharedRequest(subject: () => unknown) {
  let last: { subject: unknown; sentAt: number; result: Promise<void> } | undefined
  return (send: () => Promise<void>, { maxAgeMs = 0 }: Reuse): Promise<void> => {
    if (!last || last.subject !== subject() || Date.now() - last.sentAt >= maxAgeMs || maxAgeMs === 0) {
      last = { subject: subject(), sentAt: Date.now(), result: send() }
    }
    return last.result
  }
}
