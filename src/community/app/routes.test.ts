import { expect, it } from 'vitest'
import { toPageStyle } from './pageStyle'
import pagesConfig from './routes'

it('knows all pages, each with its own bar', () => {
  const bars = { opaque: 0, transparent: 0, none: 0 }
  for (const row of Object.values(pagesConfig.pages)) bars[toPageStyle(row).bar]++
  expect(bars).toEqual({ opaque: 144, transparent: 4, none: 161 })
})
