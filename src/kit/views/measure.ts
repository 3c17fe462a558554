import { nextTick, type Ref, watch } from 'vue'
import { shiftOf } from '@/kit/pages'

export interface Box {
  left: number
  top: number
  width: number
  height: number
}

type Target = string | Element | null | undefined

/** Resolves when the screen shows what was changed just before. */
export async function nextRedraw(): Promise<void> {
  await nextTick()
  await new Promise(requestAnimationFrame)
}

/** The boxes after the next redraw: a hidden element measures 0, an absent one gives nothing. */
export async function measureAll(target: Target, within: ParentNode = document): Promise<Box[]> {
  await nextRedraw()
  const elements = typeof target === 'string' ? [...within.querySelectorAll(target)] : target ? [target] : []
  return elements.map((element) => {
    const { left, top, width, height } = element.getBoundingClientRect()
    const shift = shiftOf(element)
    return { left: left - shift.left, top: top - shift.top, width, height }
  })
}

export async function measure(target: Target, within?: ParentNode): Promise<Box | undefined> {
  return (await measureAll(target, within))[0]
}

/** Calls back each time the element comes into view or leaves it; `margin` in px looks ahead. */
export function comesIntoView(
  element: Element,
  onChange: (isVisible: boolean) => void,
  margin = 0,
): () => void {
  const observer = new IntersectionObserver(
    (entries) => {
      const latest = entries.at(-1)
      if (latest) onChange(latest.isIntersecting)
    },
    { rootMargin: `${margin}px` },
  )
  observer.observe(element)
  return () => observer.disconnect()
}

/** The same for an element of the component that asks. */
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
