/*
 * Pins down the rules of the points model: what goods cost, how many points are missing, which
 * flag a balance gets, when goods are sold out and which buttons an order has. The helpers `goods`
 * and `order` fill in the common fields, so each case names just what it is about.
 */
import { expect, it } from 'vitest'
import type { PointsOrder } from '@/community/api/pointsOrders'
import { readPointsGoods } from '@/community/api/records/pointsGoods'
import { actionsOf, costOf, isSoldOut, missingPoints, pageActionsOf, withFlags } from './model'

/**
 * The plan carries an amount of 19.90 and 200 points, but neither is charged until a case sets
 * `is_cash` or `is_jifen`.
 */
const goods = (plan: object, fields = {}) =>
  readPointsGoods({
    price_project: { item: [{ amount: '19.90', jifen_num: 200, jifen_name: '积分', ...plan }] },
    ...fields,
  })

// Cash of 19.90 and postage of 0.20 make '20.10'. A negative postage counts as 0 and can't lower
// the price.
it.each([
  ['points alone', goods({ is_jifen: 1 }), 200, '0.00'],
  ['points with postage', goods({ is_jifen: 1 }, { postage: '6.00' }), 200, '6.00'],
  ['points, cash and postage', goods({ is_jifen: 1, is_cash: 1 }, { postage: '0.20' }), 200, '20.10'],
  ['cash alone, with a negative postage', goods({ is_cash: 1 }, { postage: -1 }), 0, '19.90'],
  [
    'virtual goods, which take no postage',
    goods({ is_jifen: 1 }, { is_virtual: 1, postage: 8 }),
    200,
    '0.00',
  ],
])('works out the cost of %s', (_, item, points, totalPrice) => {
  expect(costOf(item)).toMatchObject({ points, totalPrice })
})

// With 200 points needed, a balance of 150 leaves 50 missing. A balance of another name says
// nothing about the needed one, which then counts as unlimited, so nothing is missing.
it.each([
  [[{ name: '积分', num: 150 }], 50],
  [[{ name: '积分', num: 200 }], 0],
  [[{ name: '油滴', num: 0 }], 0],
  [undefined, 0],
])('with the balances %j, %i points are missing', (balances, missing) => {
  expect(missingPoints(goods({ is_jifen: 1 }), balances)).toBe(missing)
})

// The kinds are listed in the opposite order to the balances, so pairing by position alone would
// fail. In the last case '骑行积分' matches no kind by name and takes the one left over, '积分', with
// the flag 'score'.
it.each([
  ['that came with it', ['积分', 'score'], ['油滴', 'fuel']],
  ['of the kind of its name', ['积分', ''], ['油滴', '']],
  ['of the kind in its place, if that has another name', ['骑行积分', ''], ['油滴', '']],
])('gives each balance the flag %s', (_, ...balances) => {
  const kinds = [
    { name: '油滴', flag: 'fuel', status: true },
    { name: '积分', flag: 'score', status: true },
  ]
  const found = withFlags(
    balances.map(([name = '', flag = '']) => ({ name, flag, num: 1 })),
    kinds,
  )
  expect(found.map(({ flag }) => flag)).toEqual(['score', 'fuel'])
})

// Goods whose record tells no stock stay available.
it('takes goods for sold out only if the shop says so', () => {
  expect([{ stock: 0 }, { stock: 3 }, {}].map((fields) => isSoldOut(goods({}, fields)))).toEqual([
    true,
    false,
    false,
  ])
})

const order = (is_virtual: number, _type: number): Pick<PointsOrder, 'product_info' | '_status'> => ({
  product_info: goods({}, { is_virtual }),
  _status: { _type, _title: '', _msg: '' },
})

// Being virtual outweighs the state: the first record is in state 2, yet it offers its code and
// not 'receive'.
it.each([
  [1, 2, ['seeCode']],
  [0, 1, ['track', 'details']],
  [0, 2, ['track', 'receive']],
  [0, 3, ['track']],
])('gives a record (virtual %i, state %i) its buttons', (is_virtual, state, actions) => {
  expect(actionsOf(order(is_virtual, state))).toEqual(actions)
})

// `pageActionsOf` looks at the state before it asks `actionsOf`, so virtual goods get 'pay' in
// state 0 and nothing in state -1.
it('offers no code for an order that was never paid', () => {
  expect([0, -1].map((state) => pageActionsOf(order(1, state)))).toEqual([['pay'], []])
})
