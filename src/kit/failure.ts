/** What every operation rejects with; callers show the message. */
export interface Failure {
  code: number
  message: string
  /** No usable answer came: the back-end may have carried out the request. */
  isUnanswered?: boolean
}

export function isUnanswered(reason: unknown): boolean {
  return typeof reason === 'object' && reason !== null && 'isUnanswered' in reason && !!reason.isUnanswered
}

/** The user cancelled, or the failure was already shown: callers show nothing. */
export class Cancelled extends Error {
  override name = 'Cancelled'
}

export function isCancelled(reason: unknown): reason is Cancelled {
  return reason instanceof Cancelled
}

/** The message to show for whatever was thrown; "" for `Cancelled`. */
export function failureText(reason: unknown, fallback = ''): string {
  if (isCancelled(reason)) return ''
  if (typeof reason === 'string') return reason
  if (typeof reason === 'object' && reason !== null && 'message' in reason) {
    return typeof reason.message === 'string' && reason.message ? reason.message : fallback
  }
  return fallback
}
