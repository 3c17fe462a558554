import type { FrameLocator, Page } from '@playwright/test'
import { expect } from './fixtures'
import { logIn } from './logIn'

/** Logs in and opens the community's gallery of components inside the phone app. */
export async function openCommunityGallery(page: Page): Promise<FrameLocator> {
  await logIn(page)
  await page.getByRole('button', { name: '社区', exact: true }).tap()
  await expect.poll(() => page.frames().at(-1)?.url()).toContain('pages/index/index')
  const community = page.frameLocator('iframe')
  await community.locator('body').evaluate(() => location.assign('#/gallery/index'))
  return community
}
