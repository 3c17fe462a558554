/*
 * Times the way from a list row to its post, and the frames while a long list of comments scrolls.
 */
import { openPage } from '../journeys/openPage'
import { atRest } from '../journeys/rest'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import type { Bench } from './bench'
import { scrollToEnd } from './scrollToEnd'
import { serveBitmaps } from './serveBitmaps'

/** A list loads the post page's code once it is at rest. */
const PRELOAD_WAIT_MS = 4000

export default [
  {
    name: 'Post page, from the tap on a row to its snapshot',
    limit: 150,
    async run({ page, sandbox }) {
      await openPage(page, sandbox, {
        app: 'community',
        route: 'gallery/posts',
        example: { query: { all: 1 } },
      })
      // Gives the list time to load the post page's code, or the tap would be timed with that
      // download in it.
      await page.waitForTimeout(PRELOAD_WAIT_MS)
      await atRest(page)
      return page
        .locator('.post-card')
        .first()
        .evaluate(async (row: HTMLElement) => {
          const begun = performance.now()
          row.click()
          // Checks once a frame until the post's header is there; the timeout after it lets that
          // frame finish before the clock is read.
          while (!document.querySelector('.header-user')) await new Promise(requestAnimationFrame)
          await new Promise((resolve) => setTimeout(resolve))
          return performance.now() - begun
        })
    },
  },
  {
    name: 'Comments, scrolled to the 500th: 95 of 100 frames',
    limit: 33,
    async run({ page, sandbox }) {
      await serveBitmaps(page)
      const example = { query: { id: SAMPLE.crowded, comment: 1 } }
      await openPage(page, sandbox, { app: 'community', route: 'packageA/post-page/post-page', example })
      // Skips panes that are inert, so the scrolling happens in the one that can be used.
      const pane = page.locator('.post-pane:not([inert]) .scroll-area')
      await pane.getByRole('article').first().waitFor()
      return (await scrollToEnd(pane)).slowFrameMs
    },
  },
] satisfies Bench[]
