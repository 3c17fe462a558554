import { computed, ref } from 'vue'
import { usePageTimer } from '@/kit/pages'

/** Counts seconds down, for example until a code can be sent again. It ends with the page. */
export function useCountdown(seconds = 60) {
  const { every } = usePageTimer()
  const left = ref(0)
  let stop = (): void => {}

  /** Counts by the clock, because timers are throttled while the app is in the background. */
  function start(): void {
    const begun = Date.now()
    stop()
    left.value = seconds
    stop = every(1000, () => {
      // A clock that was set back meanwhile ends the wait, instead of making it last for hours.
      left.value = Math.max(0, seconds - Math.round(Math.abs(Date.now() - begun) / 1000))
      if (!left.value) stop()
    })
  }

  return { left, isCounting: computed(() => left.value > 0), start }
}
