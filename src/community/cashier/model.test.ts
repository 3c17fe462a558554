import { expect, it } from 'vitest'
import '@/community/ui/texts'
import { amountParts, isShortOfFunds } from './model'
import { packOrder, readOrder, unpackOrder } from './order'

it('unpacks an order, but not one that was cut', () => {
  const tokenKey = packOrder({ orderId: 42, type: 1, storeName: '盲盒 & 好运', totalPrice: '9.90' })
  expect(unpackOrder(tokenKey)).toMatchObject({
    midKey: '42',
    isType: 1,
    storeName: '盲盒 & 好运',
    totalPrice: 9.9,
  })
  expect(unpackOrder(tokenKey.slice(0, -2))).toBeUndefined()
})

it.each([
  [{ type: 'forum', isType: 4 }, '¥12.50'],
  [{ type: 'forum', isType: '3' }, '12.5 岚币'],
  [{ type: 'member', isType: 3 }, '¥12.50'],
  [{ type: 'event', isType: 4, isCash: 1, cashType: 2 }, '12.5 岚币'],
  [{ type: 'event', isType: 4, isCash: 1, cashType: 1 }, '¥12.50'],
  [{ canIntegral: '200', scoreName: '积分', pointsName: '油滴' }, '¥12.50 + 200积分'],
  [{ pointsNum: '30', pointsName: '油滴' }, '¥12.50 + 30油滴'],
])('shows the amount of %j as %s', (fields, text) => {
  expect(amountParts(readOrder(fields), 12.5, '岚币').join('')).toBe(text)
})

it.each([
  [1, 'yue', { balance: 12.49 }, true],
  [1, 'yue', { balance: 12.5 }, false],
  [1, 'yue', {}, false],
  [1, 'wechat', { balance: 0 }, false],
  [3, 'virtual', { tokens: 12 }, true],
  [4, 'virtual', { tokens: 12 }, false],
] as const)('scope %d, paying 12.5 by %s with %j, is short: %s', (isType, channel, funds, isShort) => {
  expect(isShortOfFunds(readOrder({ isType }), channel, 12.5, funds)).toBe(isShort)
})
