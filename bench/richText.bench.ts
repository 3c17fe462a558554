/*
 * Lets the gallery's requests finish before the tap, so that the figure holds only the click and
 * its rendering.
 */
import { atFullSpeed, type Bench } from './bench'

export default [
  {
    name: 'A hostile post of 200 KB, from the tap to its frame',
    limit: atFullSpeed(100),
    async run({ page, load, tap }) {
      await load('/hybrid/html/cmty/index.html#/gallery/index?APP_ENV=test&APP_LANG=zh-CN', '.post')
      await page.waitForLoadState('networkidle')
      return tap('恶意长帖', 'part')
    },
  },
] satisfies Bench[]
