import { onScopeDispose, ref, watch } from 'vue'
import { onHide, onShow, usePage } from './hooks'

type Stop = () => void

/** Timers that end with their page or component; plain timers outlive it. Each returns a function that stops it. */
export function usePageTimer(): {
  after(ms: number, run: () => void): Stop
  every(ms: number, run: () => void): Stop
} {
  const running = new Set<Stop>()
  let hasEnded = false
  onScopeDispose(() => {
    hasEnded = true
    running.forEach((stop) => stop())
  })

  function track(clear: () => void): Stop {
    const stop = () => {
      clear()
      running.delete(stop)
    }
    if (hasEnded) clear()
    else running.add(stop)
    return stop
  }

  return {
    after(ms, run) {
      const timer = setTimeout(() => {
        stop()
        run()
      }, ms)
      const stop = track(() => clearTimeout(timer))
      return stop
    },
    every(ms, run) {
      const timer = setInterval(run, ms)
      return track(() => clearInterval(timer))
    },
  }
}

/**
 * Runs at once and then repeatedly while the page is visible and `when` holds. The interval counts from the end of a
 * run, so slow requests don't pile up. After a failure the next run tries again; `onFailure` gets only the first of
 * several in a row.
 */
export function usePolling(
  intervalMs: number,
  run: () => unknown,
  { when = () => true, onFailure }: { when?: () => boolean; onFailure?: (reason: unknown) => void } = {},
): void {
  const isVisible = ref(false)
  onShow(() => (isVisible.value = true))
  onHide(() => (isVisible.value = false))

  watch(
    () => isVisible.value && when(),
    (isActive, _, onCleanup) => {
      let timer: ReturnType<typeof setTimeout> | undefined
      let isFailing = false
      onCleanup(() => {
        isActive = false
        clearTimeout(timer)
      })

      async function poll(): Promise<void> {
        const [result] = await Promise.allSettled([run()])
        if (!isActive) return
        if (result.status === 'rejected' && !isFailing) onFailure?.(result.reason)
        isFailing = result.status === 'rejected'
        timer = setTimeout(() => void poll(), intervalMs)
      }
      if (isActive) void poll()
    },
  )
}

/**
 * For a step that navigates after a wait, during which the page may have been covered or the app left. The function
 * resolves once the page is visible, and never if it closes first.
 */
export function useUntilVisible(): () => Promise<void> {
  const page = usePage()
  const waiting: (() => void)[] = []
  onShow(() => waiting.splice(0).forEach((resolve) => resolve()))
  return () => new Promise((resolve) => (page.isVisible ? resolve() : waiting.push(resolve)))
}

/** A listener on the window that ends with its page or component. */
export function useWindowListener<Name extends keyof WindowEventMap>(
  name: Name,
  listener: (event: WindowEventMap[Name]) => void,
): void {
  addEventListener(name, listener)
  onScopeDispose(() => removeEventListener(name, listener))
}
