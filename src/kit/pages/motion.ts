import { watch } from 'vue'
import type { Page } from './page'
import type { PageStack } from './stack'

/** Like a native page transition: fast at first, then slowing down. */
const EASING = 'cubic-bezier(0.32, 0.72, 0, 1)'
const DURATION_MS = 280

/** The off-screen keyframe of each animation. */
const AWAY: Record<Page['animation'], Keyframe> = {
  slide: { transform: 'translateX(100%)' },
  up: { transform: 'translateY(100%)' },
  fade: { opacity: 0 },
  none: {},
}
/** Where the page below moves to during a slide. */
const ASIDE: Keyframe = { transform: 'translateX(-25%)' }

/** Plays a page's opening animation, once it has something to show. */
export async function moveIn(page: Page, stack: PageStack): Promise<void> {
  const { pages } = stack
  const below = pages[pages.indexOf(page) - 1]
  if (page.state.motion !== 'waiting') return
  page.state.motion = 'moving'
  if (below && pages.at(-1) === page && !page.isSuccessor) {
    blockDoubleTap(page, stack)
    if (page.animation === 'slide') void play(below, page, { ...ASIDE, offset: 1 })
    await play(page, page, { ...AWAY[page.animation], offset: 0 })
  }
  page.state.motion = 'resting'
}

/** Plays the opening animation in reverse. A replaced page stays visible until its successor appears. */
export async function moveOut(page: Page, stack: PageStack): Promise<void> {
  const { top } = stack
  // Pages below the top one close without an animation.
  if (!top || !page.frame || page.frame.hasAttribute('aria-hidden')) return
  page.frame.inert = true
  if (top.state.motion === 'waiting') return hasComeInSight(stack)
  blockDoubleTap(page, stack)
  stack.tapBlocks.value++
  if (page.animation === 'slide') void play(top, page, { ...ASIDE, offset: 0 })
  await play(page, page, { ...AWAY[page.animation], offset: 1 }, 'forwards')
  stack.tapBlocks.value--
}

/** With reduced motion the next page is there at once, and the second tap of a double tap must not reach it either. */
function blockDoubleTap({ animation }: Page, stack: PageStack): void {
  if (animation === 'none' || !isMotionReduced()) return
  stack.tapBlocks.value++
  setTimeout(() => stack.tapBlocks.value--, DURATION_MS)
}

const isMotionReduced = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches

/** The offset in px of the element's page during its animation; subtract it from measured positions. */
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
  { animation, duration = DURATION_MS }: Page,
  keyframe: Keyframe,
  fill: FillMode = 'none',
): Promise<void> {
  if (animation === 'none' || isMotionReduced() || !frame?.animate) return
  await frame.animate([keyframe], { duration, easing: EASING, fill }).finished.catch(() => {})
}
