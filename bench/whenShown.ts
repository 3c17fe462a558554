import type { BrowserContext } from '@playwright/test'

declare global {
  /** Waits for the frame that shows the element which `find` returns, and returns its time on the page's clock. */
  var whenShown: (find: () => Element | null | undefined) => Promise<number>
}

/** Gives every page of the context `whenShown`. */
export async function provideWhenShown(context: BrowserContext): Promise<void> {
  await context.addInitScript(() => {
    globalThis.whenShown = async (find) => {
      let shownAt = 0
      while (!shownAt) {
        await new Promise(requestAnimationFrame)
        const element = find()
        // This task runs right after the frame is painted. Looking sooner would miss a list's row, which stays invisible
        // until the frame itself has measured it.
        void scheduler.postTask(
          () => {
            const isSeen = element?.checkVisibility({ opacityProperty: true, visibilityProperty: true })
            if (isSeen) shownAt ||= performance.now()
          },
          { priority: 'user-blocking' },
        )
      }
      return shownAt
    }
  })
}
