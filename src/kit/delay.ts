const MAX_IDLE_WAIT_MS = 100

export function delay(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms))
}

/** Resolves when a frame has time to spare, for work that shouldn't fall on a busy one. Safari can't tell. */
export function whenIdle(): Promise<unknown> {
  if (typeof requestIdleCallback === 'undefined') return Promise.resolve()
  return new Promise((resolve) => requestIdleCallback(resolve, { timeout: MAX_IDLE_WAIT_MS }))
}
