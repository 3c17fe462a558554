import { watch } from 'vue'
import type { Page } from './page'
import { findPage } from './provided'

interface Layer {
  /** Undefined for a layer above all pages, such as a dialog or a picture preview. */
  page?: Page
  close: () => void
}

/** Every open popup, dialog and full-screen view, in the order in which they opened. */
const openLayers = new Set<Layer>()

/** While `isOpen` is true, the user's back calls `close` instead of leaving the page. */
export function closeOnBack(isOpen: () => boolean, close: () => void): void {
  const layer = { page: findPage(), close }
  watch(
    isOpen,
    (open, _, onCleanup) => {
      if (!open) return
      openLayers.add(layer)
      onCleanup(() => openLayers.delete(layer))
    },
    { immediate: true, flush: 'sync' },
  )
}

/** For what comes up by itself, which would cover what the user has opened. Layers of covered pages don't count. */
export const hasOpenLayer = (): boolean => [...openLayers].some(({ page }) => !page || page.state.isVisible)

/** Changes once the user opens or closes something. */
export const newestLayer = (): unknown => [...openLayers].at(-1)

/** Gives up whatever is asked or shown above all pages. */
export function closeDialogs(): void {
  for (const { page, close } of [...openLayers]) if (!page) close()
}

/** Closes the newest layer above all pages, or else the newest of `topPage`. Returns false when none is open. */
export function closeTopLayer(topPage?: Page): boolean {
  const layers = [...openLayers]
  const top = layers.findLast(({ page }) => !page) ?? layers.findLast(({ page }) => page === topPage)
  top?.close()
  return top !== undefined
}
