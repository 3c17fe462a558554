/*
 * Checks the conversion of lengths on a mocked screen of 375 by 800 px, where 1 rpx is half a px.
 */
import { expect, it, vi } from 'vitest'
import { pxToRpx, rpxToPx, toPx } from './lengths'

vi.mock('@/kit/system', () => ({
  rpx: (length: number) => (length * 375) / 750,
  systemInfo: () => ({ windowWidth: 375, windowHeight: 800 }),
}))

it.each([
  [20, 20],
  ['750rpx', 375],
  ['50%', 400],
  ['20vw', 75],
  ['10vh', 80],
  ['10px', null],
  [undefined, null],
])('takes %s for %s px', (length, px) => expect(toPx(length)).toBe(px))

it('refuses a length without digits', () => {
  expect(() => rpxToPx('rpx')).toThrow('v must be a number!')
  // The unit is ignored: 135 * 750 / 375 = 270.
  expect(pxToRpx('135px')).toBe(270)
})
