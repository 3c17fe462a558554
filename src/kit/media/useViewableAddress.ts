/*
 * Turns a changing path into an address to show: at once where it can be loaded directly,
 * otherwise after an asynchronous lookup.
 */
import { type Ref, shallowRef, watch } from 'vue'
import { releaseAddress, viewableAddress, loadableAddress } from '@/kit/files'

/** A URL that `<img>` and `<video>` can load for a path; it is released with the component. */
export function useViewableAddress(
  path: () => string | undefined,
  onFailure?: (reason: unknown) => void,
): Readonly<Ref<string | undefined>> {
  const address = shallowRef<string>()

  watch(
    path,
    async (shown, _, onCleanup) => {
      address.value = shown && loadableAddress(shown)
      if (!shown || address.value) return

      let isShown = true
      let url = ''
      onCleanup(() => {
        isShown = false
        releaseAddress(url)
      })
      try {
        url = await viewableAddress(shown)
        // If the path changed during the lookup, the cleanup had no address to release yet, so
        // that is done here.
        if (isShown) address.value = url
        else releaseAddress(url)
      } catch (reason) {
        if (isShown) onFailure?.(reason)
      }
    },
    { immediate: true },
  )
  return address
}
