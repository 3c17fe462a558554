/*
 * Measures from the end of the shop query's response to the frame that shows `.shop-count`, which
 * leaves the download out.
 */
import type { Bench } from './bench'

export default [
  {
    name: 'Store map, response with 3,000 shops to clusters',
    limit: 1000,
    asShipped: true,
    async run(round) {
      round.sandbox.situation('three thousand shops')
      const drawnAt = await round.load('/#/pages/baseInfo/storePointMap/storePointMap', '.shop-count')
      const respondedAt = await round.page.evaluate(() => {
        const [shops] = performance
          .getEntriesByType('resource')
          .filter(({ name }) => name.includes('queryShopByPage'))
        return shops ? shops.startTime + shops.duration : NaN
      })
      // Both times count from the start of the same navigation, so their difference is a duration.
      return drawnAt - respondedAt
    },
  },
] satisfies Bench[]
