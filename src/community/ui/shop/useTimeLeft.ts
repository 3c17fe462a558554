import { computed, type ComputedRef, ref, watch } from 'vue'
import { usePageTimer } from '@/kit/pages'

/** The hours, minutes and seconds until a time, in two digits each. `onEnd` runs when they have run out. */
export function useTimeLeft(endsAt: () => number, onEnd: () => unknown): ComputedRef<string[]> {
  const now = ref(Date.now())
  const seconds = computed(() => Math.max(0, Math.ceil((endsAt() - now.value) / 1000)))

  usePageTimer().every(1000, () => (now.value = Date.now()))
  watch(endsAt, () => (now.value = Date.now()))
  watch(seconds, (left) => left || onEnd())

  return computed(() =>
    [seconds.value / 3600, (seconds.value / 60) % 60, seconds.value % 60].map((part) =>
      String(Math.floor(part)).padStart(2, '0'),
    ),
  )
}
