import { computed, ref } from 'vue'
import { usePageTimer } from '@/kit/pages'

/** Counts seconds down, such as those until another code can be asked for. It ends with the page. */
export function useCountdown(seconds = 60) {
  const { every } = usePageTimer()
  const left = ref(0)
  let stop = (): void => {}

  /** By the clock: a phone in a pocket lets timers sleep. */
  function start(): void {
    const begun = Date.now()
    stop()
    left.value = seconds
    stop = every(1000, () => {
      left.value = Math.max(0, seconds - Math.round((Date.now() - begun) / 1000))
      if (!left.value) stop()
    })
  }

  return { left, isCounting: computed(() => left.value > 0), start }
}
