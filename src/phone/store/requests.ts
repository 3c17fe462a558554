import { useLatest } from '@/kit/state'
import { UserUtil } from '@/phone/core/http'

/** `useLatest` for the stores: a response is stale also once another rider has logged in. */
export function useLatestForRider(subject: () => string | undefined = () => '') {
  return useLatest({ polled: true, subject: () => `${UserUtil.get()?.userId}/${subject()}` })
}

export interface Reuse {
  /** A request for the same subject that was sent this recently is shared instead of repeated. */
  maxAgeMs?: number
}

/** Lets callers that start together, such as the launch and the first page, share one request. */
export function sharedRequest(subject: () => unknown) {
  let last: { subject: unknown; sentAt: number; result: Promise<void> } | undefined
  return (send: () => Promise<void>, { maxAgeMs = 0 }: Reuse): Promise<void> => {
    // The phone's clock may have been put back since the request.
    if (!last || last.subject !== subject() || Math.abs(Date.now() - last.sentAt) >= maxAgeMs) {
      last = { subject: subject(), sentAt: Date.now(), result: send() }
    }
    return last.result
  }
}
