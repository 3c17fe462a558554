import type { Locator } from '@playwright/test'

/** Px a frame: three screens a second, as a thumb flicks. */
const STEP = 40

/** Scrolls a list that loads page by page until it stops growing, and measures on the way. */
export const scrollToEnd = (area: Locator) =>
  area.evaluate(async (scroller, step) => {
    const frames: number[] = []
    let [elements, layoutShift] = [0, 0]
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries()) layoutShift += Number(Reflect.get(entry, 'value'))
    }).observe({ type: 'layout-shift' })

    let stalledFrames = 0
    for (let before = await new Promise(requestAnimationFrame); stalledFrames < 180;) {
      const top = scroller.scrollTop
      scroller.scrollTop += step
      const now = await new Promise(requestAnimationFrame)
      stalledFrames = scroller.scrollTop === top ? stalledFrames + 1 : 0
      if (!stalledFrames) frames.push(now - before)
      before = now
      elements = Math.max(elements, document.getElementsByTagName('*').length)
    }
    frames.sort((one, other) => one - other)
    return {
      slowFrameMs: frames[Math.floor(frames.length * 0.95)] ?? NaN,
      elements,
      layoutShift: layoutShift * 1000,
    }
  }, STEP)
