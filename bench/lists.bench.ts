import type { Bench } from './bench'

const ROWS = 2000
const FRAMES = 240
/** Px a frame: three screens a second, as a thumb flicks. */
const STEP = 40
/** The app's background services and the developer panel start on timers, after the network is first idle. */
const START_WAIT_MS = 4000

export default [
  {
    name: `A frame while a list of ${ROWS} rows scrolls`,
    limit: 17,
    async run({ page, load }) {
      await load(`/#/gallery/list?size=${ROWS}`, '.list-row')
      await page.waitForLoadState('networkidle')
      await page.waitForTimeout(START_WAIT_MS)
      return page
        .locator('.scroller')
        .last()
        .evaluate(
          async (scroller, { frames, step }) => {
            await new Promise(requestAnimationFrame)
            const begun = performance.now()
            for (let count = 0; count < frames; count++) {
              scroller.scrollTop += step
              await new Promise(requestAnimationFrame)
            }
            return (performance.now() - begun) / frames
          },
          { frames: FRAMES, step: STEP },
        )
    },
  },
] satisfies Bench[]
