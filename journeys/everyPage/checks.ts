import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from '@playwright/test'
import type axe from 'axe-core'
import type { Example } from '../../sandbox/examples'
import { topPage } from '../openPage'
import { readScreen } from './readScreen'

const AXE_SCRIPT = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')

const BROKEN_VALUE = /undefined|NaN|\bnull|\[object \w+\]|Invalid Date|\{[a-z]\w*\}/g
/** Dotted words such as "map.search", unless they are part of an address. */
const TEXT_KEY = /(?<![\w@/.-])[a-z][a-zA-Z]+(\.[a-zA-Z]\w*)+(?![\w@/-]|\.\w)/g
const HOST_OR_FILE = /\.(com|cn|net|org|pdf|docx?|xlsx?|pptx?|txt|zip|bin|png|jpe?g|gif|svg|mp[34]|webm)$/

/** What is wrong on the screen, one line for each fault. */
export async function screenFaults(page: Page, { shows = [] }: Example): Promise<string[]> {
  const { text, isEmpty, isLoading, hasFailed, overflowing } = await topPage(page).evaluate(readScreen)
  const keys = (text.match(TEXT_KEY) ?? []).filter((word) => !HOST_OR_FILE.test(word))
  const values = text.match(BROKEN_VALUE) ?? []
  const faults = {
    nothing: isEmpty ? ['The page is empty'] : [],
    loading: isLoading ? ['The page is still loading'] : [],
    failure: hasFailed ? ['The page shows a failure; does it need an example?'] : [],
    code: [...keys.map((key) => `Text key: ${key}`), ...values.map((value) => `Broken value: ${value}`)],
  }
  for (const intended of shows) faults[intended] = []
  return [...Object.values(faults).flat(), ...overflowing.map((name) => `Overflows sideways: ${name}`)]
}

/** Serious and critical findings of axe-core on the top page. What a frame shows is another page. */
export async function accessibilityFaults(page: Page): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(AXE_SCRIPT)
  return page.evaluate(async () => {
    // Colours that are still fading in would count as poor contrast.
    for (const animation of document.getAnimations()) {
      if (animation.effect?.getComputedTiming().endTime !== Infinity) animation.finish()
    }
    const { violations } = await window.axe.run(
      { exclude: ['[data-page][aria-hidden], [data-page][inert]'] },
      { resultTypes: ['violations'], iframes: false, preload: false },
    )
    return violations.flatMap(({ id, help, nodes }) =>
      nodes
        .filter(({ impact }) => impact === 'serious' || impact === 'critical')
        .map(({ html, any: [check] }) => `${id}: ${check?.message ?? help} ${html.slice(0, 200)}`),
    )
  })
}

declare global {
  interface Window {
    axe: typeof axe
  }
}
