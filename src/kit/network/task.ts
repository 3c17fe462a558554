import { t } from '@/kit/text'
import { count } from './rest'
import type { Task, TransportFailure } from './types'
import './texts'

/** Milliseconds. */
export const timeouts = { request: 15_000, upload: 600_000, download: 60_000 }

/** An app sets its own once: the phone app and the community differ. */
export function setTimeouts(limits: Partial<typeof timeouts>): void {
  Object.assign(timeouts, limits)
}

/** Runs a transfer that ends with its signal, and turns whatever stops it into a `TransportFailure`. */
export function startTask<T>(timeout: number, run: (signal: AbortSignal) => Promise<T>): Task<T> {
  const stop = new AbortController()
  const timer = setTimeout(() => stop.abort('timeout'), timeout)

  const promise = run(stop.signal)
    .catch((cause: unknown) => {
      throw transportFailure(stop.signal, cause)
    })
    .finally(() => clearTimeout(timer))
  // An abandoned task has nobody to tell.
  promise.catch(() => {})
  count(promise)

  return Object.assign(promise, { abort: () => stop.abort('abort') })
}

function transportFailure({ aborted, reason: stopped }: AbortSignal, cause: unknown): TransportFailure {
  const reason = !aborted ? 'network' : stopped === 'timeout' ? 'timeout' : 'abort'
  const detail = !aborted && cause instanceof Error ? `: ${cause.message}` : ''
  return { code: -1, message: t(`kit.network.${reason}`), errMsg: `request:fail ${reason}${detail}`, reason }
}
