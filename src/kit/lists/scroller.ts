import { onMounted, onScopeDispose, type Ref, ref, shallowRef } from 'vue'

/** The nearest scrolling ancestor of an element, and the element's offset from the top of its content. */
export function useScroller(element: Readonly<Ref<HTMLElement | null>>): {
  scroller: Ref<HTMLElement | undefined>
  offsetPx: Ref<number>
} {
  const scroller = shallowRef<HTMLElement>()
  const offsetPx = ref(0)
  const listen = new AbortController()

  /** Content above the element may grow at any time, so every scroll measures again. */
  function measure(): void {
    if (!element.value || !scroller.value) return
    const inner = element.value.getBoundingClientRect().top
    const outer = scroller.value.getBoundingClientRect().top
    offsetPx.value = Math.round(inner - outer + scroller.value.scrollTop)
  }

  onMounted(() => {
    scroller.value = scrollerOf(element.value)
    scroller.value.addEventListener('scroll', measure, { passive: true, signal: listen.signal })
    measure()
  })
  onScopeDispose(() => listen.abort())
  return { scroller, offsetPx }
}

export function scrollerOf(element: HTMLElement | null): HTMLElement {
  for (let parent = element?.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent
  }
  return document.documentElement
}
