import { t } from '@/kit/text'
import { trackTransfer } from './rest'
import type { Task, TransportFailure } from './types'
import './texts'

/** The default timeouts, in milliseconds. */
export const timeouts = { request: 15_000, upload: 600_000, download: 60_000 }

/** Overrides the default timeouts; an app calls it once at its start. */
export function setTimeouts(limits: Partial<typeof timeouts>): void {
  Object.assign(timeouts, limits)
}

/**
 * Runs an abortable transfer with a timeout, which begins anew whenever `run` reports progress: a large file on a slow
 * line may take its time. Every failure becomes a `TransportFailure`.
 */
export function startTask<T>(
  timeout: number,
  run: (signal: AbortSignal, advanced: () => void) => Promise<T>,
): Task<T> {
  const stop = new AbortController()
  const startTimer = () => setTimeout(() => stop.abort('timeout'), timeout)
  let timer = startTimer()
  const advanced = () => {
    clearTimeout(timer)
    timer = startTimer()
  }

  const promise = run(stop.signal, advanced)
    .catch((cause: unknown) => {
      throw transportFailure(stop.signal, cause)
    })
    .finally(() => clearTimeout(timer))
  // A caller may abort a task without awaiting it; that must not be an unhandled rejection.
  promise.catch(() => {})
  trackTransfer(promise)

  return Object.assign(promise, { abort: () => stop.abort('abort') })
}

function transportFailure({ aborted, reason: stopped }: AbortSignal, cause: unknown): TransportFailure {
  const reason = !aborted ? 'network' : stopped === 'timeout' ? 'timeout' : 'abort'
  const detail = !aborted && cause instanceof Error ? `: ${cause.message}` : ''
  const message = t(`kit.network.${reason}`)
  return { code: -1, message, errMsg: `request:fail ${reason}${detail}`, reason, isUnanswered: true }
}
