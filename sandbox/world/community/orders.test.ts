/*
 * Tests the life of an order against a real ledger: paying, refusing, cancelling and refunding,
 * and the lock on the pay password. The order type and its two mocked hooks are shared by all
 * tests, while each test gets a new world and account, so balances start afresh.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { HOUR } from '../time'
import { World } from '../world'
import { encipher } from './cipher'
import { type Account, type Currency, ledger, PAY_PASSWORD } from './ledger'
import { type NewOrder, orderType } from './orders'

const uid = '100200'
const [onPaid, onCancelled] = [vi.fn(), vi.fn()]
const orders = orderType({ prefix: 'X', billType: 'spending', onPaid, onCancelled })

let world: World
let account: Account

const newOrder = (fields: Omit<NewOrder, 'uid' | 'title'>) =>
  orders.create(world, { uid, title: '头盔', ...fields }, {})
const currencies: Currency[] = ['money', 'token', 'fuel']
const balances = () => currencies.map((currency) => account.balance(currency))

beforeEach(() => {
  // The hooks outlive a test, so calls left over from an earlier one would spoil the counts.
  vi.clearAllMocks()
  world = new World()
  account = ledger(world).of(uid)
})

it.each([
  ['yue', [21_850 - 1999, 52_000, 8100]],
  ['virtual', [21_850, 52_000 - 19_990, 8100]],
  ['alipay', [21_850, 52_000, 8100]],
] as const)('charges an order once by %s, and refunds all of it', (channel, left) => {
  // The fuel starts at 8600, and the 500 on top of the price leave 8100 with every channel. Alipay
  // leaves the money balance alone, since the provider is charged instead.
  const before = balances()
  const order = newOrder({ price: { money: 1999, token: 19_990 }, points: { kind: 'fuel', cents: 500 } })
  order.pay(channel)
  expect(() => order.pay('yue')).toThrow('订单已支付')
  expect(() => order.cancel()).toThrow('无法取消')
  expect(balances()).toEqual(left)
  expect(onPaid).toHaveBeenCalledOnce()

  order.refund()
  expect(() => order.refund()).toThrow('无法退款')
  expect(balances()).toEqual(before)
  // Price and points each leave one bill when paid and one when refunded.
  expect(account.bills.filter(({ orderId }) => orderId === order.id)).toHaveLength(4)
})

// The first price is one cent more than the balance. In the second case the money would suffice
// but the points fall one short, so they must be checked before the money is taken.
it.each([
  ['余额不足', { price: { money: 21_851 }, points: { kind: 'fuel', cents: 100 } }],
  ['油滴不足', { price: { money: 100 }, points: { kind: 'fuel', cents: 8601 } }],
  ['不支持此支付方式', { price: { token: 100 } }],
] as const)('takes nothing when it refuses with %s', (message, fields) => {
  const before = balances()
  expect(() => newOrder(fields).pay('yue')).toThrow(message)
  expect(balances()).toEqual(before)
  expect(onPaid).not.toHaveBeenCalled()
})

it('cancels an order once, and for good', () => {
  const order = newOrder({ price: { money: 100 } })
  order.cancel()
  order.cancel()
  expect(onCancelled).toHaveBeenCalledOnce()
  expect(() => order.pay('wechat')).toThrow('订单已关闭')
})

it('locks the pay password for a while after five wrong tries, not counting empty ones', () => {
  const enter = (password: string) => () => account.checkPassword(encipher(password))
  // An empty entry comes before each wrong one. If it counted as a try, the number left would fall
  // by two each round.
  for (let left = 4; left >= 0; left--) {
    expect(enter('')).toThrow('请输入支付密码')
    expect(enter('000000')).toThrow(`还可以输入${left}次`)
  }
  expect(enter(PAY_PASSWORD)).toThrow('次数过多')
  world.advance(3 * HOUR)
  expect(enter(PAY_PASSWORD)).not.toThrow()
})
