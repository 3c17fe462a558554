/*
 * Collects the screens attached to finished tests and, when the run ends, draws them in a browser
 * as numbered sheets. `onTestEnd` fills `screens`, and `onEnd` replaces the folder, cuts the list
 * into sheets and prints each sheet's path with its captions.
 */
import { rm } from 'node:fs/promises'
import { resolve } from 'node:path'
import { chromium } from '@playwright/test'
import type { Reporter, TestCase, TestResult } from '@playwright/test/reporter'
import { findBrowser } from '../../scripts/setup.mjs'
import { SCREEN_PREFIX } from './snap'

const FOLDER = resolve('.cache/sheets')
/** Two rows of four: with more, texts are too small once a viewer fits the sheet to its window. */
const SCREENS_PER_SHEET = 8

const STYLE = `
  body { display: grid; grid-template-columns: repeat(4, 375px); gap: 12px; width: max-content; margin: 0;
    padding: 12px; background: #cdd1da; font: 600 16px/20px sans-serif; }
  figure { margin: 0; }
  figcaption { height: 40px; overflow: hidden; overflow-wrap: anywhere; }
  img { display: block; }`

interface Screen {
  test: string
  caption: string
  png: Buffer
}

/** Lays the screens that `snap` took out on numbered PNG sheets. */
export default class SheetsReporter implements Reporter {
  private readonly screens: Screen[] = []

  onTestEnd({ title }: TestCase, { attachments }: TestResult): void {
    for (const { name, body } of attachments) {
      if (!body || !name.startsWith(SCREEN_PREFIX)) continue
      // A screen without a caption of its own gets the test's title.
      this.screens.push({ test: title, caption: name.slice(SCREEN_PREFIX.length) || title, png: body })
    }
  }

  async onEnd(): Promise<void> {
    await rm(FOLDER, { recursive: true, force: true })
    // Sorts a copy, so `splice` below leaves `screens` alone. The sort is stable: screens of one
    // test keep the order they were taken in.
    const waiting = this.screens.toSorted((one, other) => one.test.localeCompare(other.test))
    const browser = await chromium.launch({ executablePath: findBrowser() })
    const page = await browser.newPage()
    for (let number = 1; waiting.length; number++) {
      // Shortens `waiting`, which ends the loop: 18 screens give sheets 01 and 02 with eight each
      // and 03 with two.
      const screens = waiting.splice(0, SCREENS_PER_SHEET)
      const path = `${FOLDER}/${String(number).padStart(2, '0')}.png`
      await page.setContent(`<!doctype html><style>${STYLE}</style>${screens.map(toFigure).join('')}`)
      await page.locator('body').screenshot({ path })
      console.log(`${path}: ${[...new Set(screens.map(({ caption }) => caption))].join('; ')}`)
    }
    await browser.close()
  }
}

function toFigure({ caption, png }: Screen): string {
  const picture = `<img src="data:image/png;base64,${png.toString('base64')}">`
  // Escapes `<`, so that a caption can't open a tag.
  return `<figure><figcaption>${caption.replaceAll('<', '&lt;')}</figcaption>${picture}</figure>`
}
