import { watch } from 'vue'
import type { Page } from './page'
import type { PageStack } from './stack'

/** As a phone moves its pages: fast at first, then settling. */
const CURVE = 'cubic-bezier(0.32, 0.72, 0, 1)'
const DURATION = 280

/** Where a page comes from and goes to. */
const AWAY: Record<Page['animation'], Keyframe> = {
  slide: { transform: 'translateX(100%)' },
  up: { transform: 'translateY(100%)' },
  fade: { opacity: 0 },
  none: {},
}
/** The page below gives way a little. */
const ASIDE: Keyframe = { transform: 'translateX(-25%)' }

/** Brings a page that can be seen from now on into its place. */
export async function moveIn(page: Page, { pages }: PageStack): Promise<void> {
  const below = pages[pages.indexOf(page) - 1]
  if (page.state.motion !== 'waiting') return
  page.state.motion = 'moving'
  if (below && pages.at(-1) === page && !page.isSuccessor) {
    if (page.animation === 'slide') void play(below, page, { ...ASIDE, offset: 1 })
    await play(page, page, { ...AWAY[page.animation], offset: 0 })
  }
  page.state.motion = 'resting'
}

/** A closed page goes as it came; one that makes room for another stays until that one can be seen. */
export async function moveOut(page: Page, stack: PageStack): Promise<void> {
  const { top } = stack
  // Only the top page was in anyone's way.
  if (!top || !page.frame || page.frame.inert) return
  page.frame.inert = true
  if (top.state.motion === 'waiting') return hasComeInSight(stack)
  stack.leaving.value++
  if (page.animation === 'slide') void play(top, page, { ...ASIDE, offset: 0 })
  await play(page, page, { ...AWAY[page.animation], offset: 1 }, 'forwards')
  stack.leaving.value--
}

/** How far from its place the page around an element still is: what measures the screen takes it off. */
export function shiftOf(element: Element): { left: number; top: number } {
  const frame = element.closest('[data-page]')
  const host = frame?.parentElement?.getBoundingClientRect()
  const { left = 0, top = 0 } = frame?.getBoundingClientRect() ?? {}
  return { left: left - (host?.left ?? 0), top: top - (host?.top ?? 0) }
}

function hasComeInSight(stack: PageStack): Promise<void> {
  return new Promise((resolve) => {
    const stop = watch(
      () => stack.top?.state.motion,
      (motion) => {
        if (motion === 'waiting') return
        stop()
        resolve()
      },
    )
  })
}

async function play(
  { frame }: Page,
  { animation, duration = DURATION }: Page,
  keyframe: Keyframe,
  fill: FillMode = 'none',
): Promise<void> {
  const isStill = animation === 'none' || matchMedia('(prefers-reduced-motion: reduce)').matches
  if (isStill || !frame?.animate) return
  await frame.animate([keyframe], { duration, easing: CURVE, fill }).finished.catch(() => {})
}
