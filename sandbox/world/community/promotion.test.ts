/*
 * Checks how commissions follow an order through payment, receipt and refund, who can join a team,
 * and how an application to sell is granted. Each test gets a new world with the same starting
 * time, so orders and invitations don't carry over and the clock moves only when a test advances
 * it.
 */
import { beforeEach, expect, it } from 'vitest'
import { MINUTE } from '../time'
import { World } from '../world'
import { addresses } from './addresses'
import { applyToSell, isSeller } from './commissions'
import { acceptInvitation, invitersOf } from './invitations'
import { members } from './members'
import { productOf, products } from './mall/catalog'
import { placeOrder } from './mall/orders'
import { quote } from './mall/quote'
import { teamOf, withdrawableCents } from './promotion'

const SELLER = '100200'
let world: World

beforeEach(() => {
  world = new World({ now: '2026-06-01T10:30:00' })
})

/** A pair of gloves for 168 yuan. */
function buy(uid = '') {
  // The parcel goes to the seller's address whoever buys, so a buyer needs none of their own.
  const [address] = addresses(world).of('mall', SELLER)
  if (!address) throw new Error('The first rider has no address.')
  const quoted = quote(world, uid, { productId: 1002, unique: gloves(), num: 1 })
  const order = placeOrder(world, uid, { ...quoted, address, key: '', mark: '' })
  order.pay('wechat')
  return order
}

const gloves = () => productOf(products(world), 1002).skus[0].unique

// The gloves cost 16800 cents, so 504 is 3 percent and 252 is 1.5 percent. The buyers are
// functions because `world` doesn't exist yet when this table is built.
it.each([
  ['a member of the first level', () => teamOf(world, SELLER).first[0]?.member.uid, 504],
  ['a member of the second level', () => teamOf(world, SELLER).second[0]?.member.uid, 252],
  ['a stranger', () => '100201', 0],
])('settles the order of %s on receipt, and takes it back with a refund', (_, buyer, cents) => {
  // The sample data already holds earnings, so the test measures the change from here.
  const before = withdrawableCents(world, SELLER)
  const gain = () => withdrawableCents(world, SELLER) - before
  expect(before).toBeGreaterThan(0)

  const order = buy(buyer())
  expect(gain()).toBe(0)
  order.details.receivedAt = world.now
  expect(gain()).toBe(cents)
  order.refund()
  expect(gain()).toBe(0)
})

it('lets nobody join their own team', () => {
  const [seller] = members(world).all
  // Members of the second level are tried too, since joining one of them would close a circle
  // through the seller's own team.
  const uids = [SELLER, ...teamOf(world, SELLER).second.map(({ member }) => member.uid)]
  for (const uid of uids) if (seller) acceptInvitation(world, seller, uid)
  expect(invitersOf(world, SELLER)).toEqual([])
})

it('makes an applicant a distributor once the review is over, however often they ask', () => {
  const uid = '100201'
  applyToSell(world, uid)
  expect(isSeller(world, uid)).toBe(false)
  world.advance(2 * MINUTE)
  // Asking again must not restart the wait: if it did, the check below would find the applicant
  // still under review.
  applyToSell(world, uid)
  expect(isSeller(world, uid)).toBe(true)
})
