import { computed, type ComputedRef, ref } from 'vue'
import { onShow, usePageTimer } from '@/kit/pages'
import { ageText } from '@/phone/core/age'

/** A relative time that keeps itself up to date. */
export function useAge(time: () => string | undefined): ComputedRef<string> {
  const now = ref(Date.now())
  const tick = () => (now.value = Date.now())
  usePageTimer().every(20_000, tick)
  onShow(tick)
  return computed(() => ageText(time(), now.value))
}
