import { nextTick, type Ref, watch } from 'vue'
import { shiftOf } from '@/kit/pages'

export interface Box {
  left: number
  top: number
  width: number
  height: number
}

/** Resolves at the next frame, after Vue has updated the DOM. */
export async function nextRedraw(): Promise<void> {
  await nextTick()
  await new Promise(requestAnimationFrame)
}

/** Resolves once the next frame is painted, for work that shouldn't hold it back. */
export function afterPaint(): Promise<void> {
  return new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
}

/** Measures at the next frame. A hidden element has size 0. */
export async function measure(element: Element | undefined): Promise<Box | undefined> {
  await nextRedraw()
  if (!element) return undefined
  const { left, top, width, height } = element.getBoundingClientRect()
  const shift = shiftOf(element)
  return { left: left - shift.left, top: top - shift.top, width, height }
}

/** Calls back each time the element comes into view or leaves it; `margin` in px looks ahead. */
export function comesIntoView(
  element: Element,
  onChange: (isVisible: boolean) => void,
  margin = 0,
): () => void {
  // Seen from the viewport, the page clips whatever lies ahead, so the margin is counted from the page's scroller.
  const ahead = { root: element.closest('.scroller'), rootMargin: `${margin}px`, scrollMargin: `${margin}px` }
  const observer = new IntersectionObserver(
    (entries) => {
      const latest = entries.at(-1)
      if (latest) onChange(latest.isIntersecting)
    },
    margin ? ahead : {},
  )
  observer.observe(element)
  return () => observer.disconnect()
}

/** `comesIntoView` for a template ref; it stops with the component. */
export function useView(
  element: Readonly<Ref<Element | undefined | null>>,
  onChange: (isVisible: boolean) => void,
  margin?: number,
): void {
  watch(
    element,
    (current, _, onCleanup) => {
      if (current) onCleanup(comesIntoView(current, onChange, margin))
    },
    { immediate: true, flush: 'post' },
  )
}
