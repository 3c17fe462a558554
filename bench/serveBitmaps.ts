import type { Page } from '@playwright/test'

/** The stand-in's pictures are SVG, which the main thread has to parse. An image server sends bitmaps. */
export async function serveBitmaps(page: Page): Promise<void> {
  await page.goto('/sandbox/pictures/scene-lake-1.svg')
  const body = await page.screenshot({ type: 'jpeg' })
  await page.route('**/sandbox/pictures/*', (route) => route.fulfill({ body, contentType: 'image/jpeg' }))
}
