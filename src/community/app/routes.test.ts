/*
 * Checks the route table in two ways: that the features' page tables don't overlap, and that
 * selected rows become the expected page style through `toPageStyle`.
 */
import { expect, it } from 'vitest'
import type { PageStyle } from '@/kit/pages'
import { toPageStyle } from './pageStyle'
import pagesConfig from './routes'

const features = import.meta.glob<object>(['../*/**/pages.ts', '!../store/*'], {
  eager: true,
  import: 'default',
})

// The tables are merged with `Object.assign`, where a later page would silently replace an earlier
// one of the same route. A route claimed twice makes the list longer than its set.
it('has no page that two features claim', () => {
  const claimed = Object.values(features).flatMap(Object.keys)
  expect(claimed).toEqual([...new Set(claimed)])
})

// Each row names only the fields it is about, and `toMatchObject` ignores the rest. "未知" and
// "#F3F3F3" are the defaults of `globalStyle`, for rows that set no title or colour.
it.each<[keyof typeof pagesConfig.pages, Partial<PageStyle>]>([
  ['packageC/renzheng/detail', { title: '认证', bar: 'opaque', barBackground: '#F3F3F3', pullDown: false }],
  ['packageA/post-page/post-preview', { bar: 'none', scroll: true }],
  ['packageA/ranking/popular', { title: '未知', bar: 'none' }],
  ['packageB/seckill/product', { bar: 'transparent', buttons: [expect.objectContaining({ icon: 'share' })] }],
  ['packageB/group/list', { pullDown: true, backgroundTop: '#F3F3F3', background: '#F3F3F3' }],
  ['packageC/points/index', { bar: 'none', pullDown: { color: '#070C27', offset: 70 } }],
  ['packageD/blind-box/luck', { barBackground: '#070C27', barText: 'white' }],
])('surrounds %s as its row says', (route, style) => {
  expect(toPageStyle(pagesConfig.pages[route])).toMatchObject(style)
})
