/*
 * Measures the longest time the page is blocked while a large photo is chosen, cropped and shown.
 * The photo is drawn once in the browser, saved to a temporary file and used again in later
 * rounds.
 */
import { mkdtemp, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import type { Bench } from './bench'

/**
 * Holds the promise, not the path, so a later round takes the same file without drawing again.
 */
let picture: Promise<string> | undefined

/** A photo of 12 megapixels, as a file: the page gets its bytes as it would from an album. */
async function takePicture(page: Page): Promise<string> {
  const address = await page.evaluate(() => {
    const canvas = document.createElement('canvas')
    canvas.width = 4000
    canvas.height = 3000
    const paper = canvas.getContext('2d')
    // The remainders scatter the squares, yet each run draws the same picture: spot 1 has hue 137
    // and lies at 3919, 2729.
    for (let spot = 0; paper && spot < 20_000; spot++) {
      paper.fillStyle = `hsl(${(spot * 137) % 360} 60% 50%)`
      paper.fillRect((spot * 7919) % 4000, (spot * 104_729) % 3000, 60, 60)
    }
    return canvas.toDataURL('image/jpeg', 0.9)
  })
  const file = join(await mkdtemp(join(tmpdir(), 'bench-')), 'ride.jpg')
  await writeFile(file, address.split(',')[1] ?? '', 'base64')
  return file
}

export default [
  {
    name: 'Longest stall while 12 megapixels are cropped',
    limit: 200,
    async run({ page, load }) {
      await load('/#/gallery/crop', '.crop-sample')
      const file = await (picture ??= takePicture(page))
      await page.waitForLoadState('networkidle')
      // Waits from before the tap, or the event could pass unnoticed.
      const chooser = page.waitForEvent('filechooser')
      await page.locator('.crop-sample').getByRole('button').first().tap()
      const album = await chooser

      // A handle leaves the array in the page, where the observer goes on filling it until the
      // end.
      const stalls = await page.evaluateHandle(() => {
        const lengths: number[] = []
        new PerformanceObserver((list) => {
          lengths.push(...list.getEntries().map(({ duration }) => duration))
        }).observe({ type: 'longtask' })
        return lengths
      })

      await album.setFiles(file)
      await page.locator('cropper-selection').waitFor()
      await page.getByRole('button', { name: '完 成' }).tap()
      await page.locator('.crop-sample img').waitFor()
      // Long tasks are reported from 50 ms on; with none, the 0 keeps the result from being
      // -Infinity.
      return stalls.evaluate((lengths) => Math.max(0, ...lengths))
    },
  },
] satisfies Bench[]
