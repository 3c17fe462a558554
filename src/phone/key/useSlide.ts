import { computed, ref, type Ref } from 'vue'
import { useLatest } from '@/kit/state'
import { useDrag } from '@/kit/views/drag'

const COMPLETE_AT_PROGRESS = 0.85

interface SlideOptions {
  isOff: () => boolean
  /** Asked when a slide begins; the knob moves only once it has resolved with true. */
  isAllowed: () => Promise<boolean>
  done: () => void
}

/** A knob that follows the finger along its parent and springs back on release. */
export function useSlide(knob: Readonly<Ref<HTMLElement | null>>, { isOff, isAllowed, done }: SlideOptions) {
  const slideX = ref(0)
  const maxSlide = ref(1)
  const isDragging = ref(false)
  const latest = useLatest()

  function reset(): void {
    latest.cancel()
    isDragging.value = false
    slideX.value = 0
  }

  useDrag(knob, {
    axis: 'x',
    isOff,
    start() {
      const isLatest = latest.start()
      const { offsetWidth = 0, offsetLeft = 0, parentElement } = knob.value ?? {}
      maxSlide.value = Math.max(1, (parentElement?.clientWidth ?? 0) - offsetWidth - 2 * offsetLeft)
      void isAllowed().then((allowed) => (isDragging.value = allowed && isLatest() && !isOff()))
    },
    move({ x }) {
      if (isDragging.value) slideX.value = Math.min(maxSlide.value, Math.max(0, x))
    },
    end() {
      const isComplete = isDragging.value && slideX.value >= COMPLETE_AT_PROGRESS * maxSlide.value
      reset()
      if (isComplete) done()
    },
    cancel: reset,
  })

  return { slideX, isDragging, progress: computed(() => slideX.value / maxSlide.value) }
}
