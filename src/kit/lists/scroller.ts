import { onMounted, onScopeDispose, type Ref, ref, shallowRef } from 'vue'

/** What scrolls around an element, and how far below its start the element lies. */
export function useScroller(element: Readonly<Ref<HTMLElement | null>>): {
  scroller: Ref<HTMLElement | undefined>
  place: Ref<number>
} {
  const scroller = shallowRef<HTMLElement>()
  const place = ref(0)
  const listen = new AbortController()

  /** What stands above may grow at any time; it matters only while somebody scrolls. */
  function measure(): void {
    if (!element.value || !scroller.value) return
    const inner = element.value.getBoundingClientRect().top
    const outer = scroller.value.getBoundingClientRect().top
    place.value = Math.round(inner - outer + scroller.value.scrollTop)
  }

  onMounted(() => {
    scroller.value = scrollerOf(element.value)
    scroller.value.addEventListener('scroll', measure, { passive: true, signal: listen.signal })
    measure()
  })
  onScopeDispose(() => listen.abort())
  return { scroller, place }
}

function scrollerOf(element: HTMLElement | null): HTMLElement {
  for (let parent = element?.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent
  }
  return document.documentElement
}
