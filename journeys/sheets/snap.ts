import { type Page, test } from '@playwright/test'
import { topPage } from '../openPage'
import { atRest } from '../rest'

export const wantsSheets = process.env.npm_lifecycle_event === 'sheets'
const WIDE = { width: 375, height: 812 }
export const NARROW = { width: 320, height: 568 }

/** Marks a journey's attachments as screens for the contact sheets. */
export const SCREEN_PREFIX = 'screen: '

/**
 * Puts what the page shows now on the contact sheets: at 375 px in light, at 320 px in dark, and a screen further
 * down if it is long. Does nothing unless sheets are being made.
 */
export async function snap(page: Page, caption = ''): Promise<void> {
  if (!wantsSheets) return
  const size = page.viewportSize() ?? WIDE
  const scroller = topPage(page).locator('.scroller').first()

  async function shoot(viewport: typeof WIDE, colorScheme: 'light' | 'dark'): Promise<void> {
    await page.setViewportSize(viewport)
    await page.emulateMedia({ colorScheme })
    await atRest(page)
    const body = await page.screenshot({ animations: 'disabled' })
    await test.info().attach(SCREEN_PREFIX + caption, { body, contentType: 'image/png' })
  }

  const top = await scroller.evaluate(({ scrollTop }) => scrollTop)
  await shoot(NARROW, 'dark')
  await shoot(WIDE, 'light')
  if (await scroller.evaluate((it) => it.scrollHeight - it.scrollTop - it.clientHeight > 100)) {
    await scroller.evaluate((it) => it.scrollBy(0, it.clientHeight - 100))
    await shoot(WIDE, 'light')
  }
  await page.setViewportSize(size)
  await scroller.evaluate((it, top) => it.scrollTo(0, top), top)
}
