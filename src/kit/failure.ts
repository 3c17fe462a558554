/** What every operation rejects with; callers show the message. */
export interface Failure {
  code: number
  message: string
}

/** A person changed their mind: callers stay silent. */
export class Cancelled extends Error {
  override name = 'Cancelled'
}

export function isCancelled(reason: unknown): reason is Cancelled {
  return reason instanceof Cancelled
}

/** The text to show for whatever was thrown; "" for a person's own cancel. */
export function failureText(reason: unknown, fallback = ''): string {
  if (isCancelled(reason)) return ''
  if (typeof reason === 'string') return reason
  if (typeof reason === 'object' && reason !== null && 'message' in reason) {
    return typeof reason.message === 'string' && reason.message ? reason.message : fallback
  }
  return fallback
}
