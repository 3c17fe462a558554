/*
 * Gives a product many specifications and finds the slowest answer to a tap on one of them. The
 * catalog is changed before the page loads.
 */
import { products, stockProduct } from '../sandbox/world/community/mall/catalog'
import type { Bench } from './bench'

const values = (name: string, count: number) =>
  Array.from({ length: count }, (_, place) => name + place).join(' ')

export default [
  {
    name: 'Slowest choice among 200 specifications, from the tap to its frame',
    limit: 50,
    async run({ page, sandbox, load }) {
      const all = products(sandbox.world)
      // 8 × 5 × 5 values make the 200 combinations. `values` numbers them from 0, so the first
      // colour is 色0.
      const specs = { 颜色: values('色', 8), 尺码: values('码', 5), 款式: values('款', 5) }
      // Replaces the first product within the sandbox's own array; an empty catalog stays empty.
      all.splice(
        0,
        1,
        ...all.slice(0, 1).map((entry) => stockProduct(entry, { category: entry.category, specs })),
      )

      await load('/hybrid/html/cmty/index.html#/packageB/product/product?id=1001', '.price-block')
      await page.getByRole('button', { name: /购买类型/ }).tap()
      await page.getByRole('button', { name: '色0' }).tap()
      await page.waitForLoadState('networkidle')

      return page.locator('.groups .value').evaluateAll(async (chips: HTMLElement[]) => {
        let slowest = 0
        for (const chip of chips.toReversed()) {
          const begun = performance.now()
          chip.click()
          // The timeout set in the frame callback runs after it, so the time includes the frame's
          // work.
          await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
          slowest = Math.max(slowest, performance.now() - begun)
        }
        return slowest
      })
    },
  },
] satisfies Bench[]
