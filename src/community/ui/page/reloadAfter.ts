import { ref, watch } from 'vue'
import { bus, type BusEvents } from '@/kit/bus'
import { usePage } from '@/kit/pages'

/** Loads anew after any of these changes: at once while the page is visible, otherwise when it next shows. */
export function reloadAfter(
  changes: (keyof BusEvents)[],
  reload: () => unknown,
  { isShown = (): boolean => true } = {},
): void {
  const page = usePage()
  const isStale = ref(false)

  for (const name of changes) bus.on(name, () => (isStale.value = true))
  watch(
    () => isStale.value && page.isVisible && isShown(),
    (isDue) => {
      if (!isDue) return
      isStale.value = false
      void reload()
    },
  )
}
