/*
 * Runs purchases through quote, stock check and order in a world with a fixed clock, then moves
 * the clock to see what `settle` does. Each test gets its own world, so stock, coupons and
 * balances don't leak between them.
 */
import { beforeEach, expect, it } from 'vitest'
import type { DataRecord } from '@/kit/data'
import { DAY, HOUR } from '../../time'
import { World } from '../../world'
import { addresses } from '../addresses'
import { coupons } from '../coupons'
import { ledger } from '../ledger'
import { productOf, products } from './catalog'
import { placeOrder, settle } from './orders'
import { quote, requireAvailable } from './quote'

const UID = '100200'
let world: World

// Settling first creates the past orders, so they are in place before a test reads stock or
// balances.
beforeEach(() => {
  world = new World({ now: '2026-06-01T10:30:00' })
  settle(world)
})

function order(wish: DataRecord) {
  const [address] = addresses(world).of('mall', UID)
  if (!address) throw new Error('The first rider has no address.')
  const quoted = quote(world, UID, { num: 1, ...wish })
  requireAvailable(world, UID, quoted.lines)
  return placeOrder(world, UID, { ...quoted, address, key: '', mark: '' })
}

it('holds stock and a coupon for an unpaid order, until it expires', () => {
  const usable = () => coupons(world).usable('mall', UID, 59_700)
  order({ productId: 1009, num: 3, couponId: usable()[0]?.id })
  expect(usable()).toEqual([])
  expect(() => order({ productId: 1009 })).toThrow('库存不足')

  // An hour is past the 30 minutes allowed for payment.
  world.advance(HOUR)
  settle(world)
  expect(usable()).toHaveLength(1)
  expect(productOf(products(world), 1009).skus[0].stock).toBe(3)
})

it('pays back the money and points of a team that has lapsed', () => {
  const account = ledger(world).of(UID)
  const balances = () => [account.balance('money'), account.balance('score')]
  const before = balances()
  // No team is given, so paying opens a new one for two people that nobody else joins.
  order({ productId: 1015, unique: '1015-0', combinationId: 1, useIntegral: true }).pay('yue')
  expect(balances()).not.toEqual(before)

  world.advance(DAY)
  settle(world)
  expect(balances()).toEqual(before)
})

it('sells at the flash price only the sale’s own product, and only while it runs', () => {
  // The clock says 10:30, so session 1 runs from 10:00 to 12:00, and 11 is its first sale.
  const mount = { productId: 1023, unique: '1023-0', secKillId: 11 }
  expect(order(mount).price.money).toBe(5900 + 800)
  // Product 1022 has no specifications, so the foreign `unique` is ignored and the offer check is
  // what refuses.
  expect(() => order({ ...mount, productId: 1022 })).toThrow('不参加')
  world.advance(2 * HOUR)
  expect(() => order(mount)).toThrow('秒杀已结束')
})
