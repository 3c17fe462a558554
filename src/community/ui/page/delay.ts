import { onShow, usePage, usePageTimer } from '@/kit/pages'

/** How long a toast shows before the next page comes. */
export const NOTICE_MS = 1000

/**
 * For a navigation that follows a toast. It never acts on another page: while this one is covered it waits, and it ends
 * with it. A later call replaces the earlier.
 */
export function useDelay(): (ms: number, run: () => unknown) => void {
  const page = usePage()
  const { after } = usePageTimer()
  let stop = (): void => {}
  let waiting: (() => unknown) | undefined

  function runWaiting(): void {
    const run = waiting
    waiting = undefined
    run?.()
  }

  onShow(runWaiting)

  return (ms, run) => {
    stop()
    waiting = undefined
    stop = after(ms, () => {
      waiting = run
      if (page.isVisible) runWaiting()
    })
  }
}
