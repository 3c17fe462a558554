/*
 * Checks how page addresses are taken apart and put together: relative routes, queries with odd
 * characters, and a round trip through the public form.
 */
import { expect, it } from 'vitest'
import { addressOf, readAddress } from './address'

it.each([
  ['/pages/home?id=1', { route: 'pages/home', query: { id: '1' } }],
  ['pages/home', { route: 'pages/home', query: {} }],
  ['./list?a', { route: 'packageA/shop/list', query: { a: '' } }],
  ['../../user/card', { route: 'user/card', query: {} }],
  [
    'a?url=b?c=d&name=%E5%B2%9A+峰&off=100%&x=%2541',
    { route: 'a', query: { url: 'b?c=d', name: '岚+峰', off: '100%', x: '%41' } },
  ],
  ['a&APP_ENV=test', { route: 'a', query: {} }],
  ['a?__proto__=1&=2', { route: 'a', query: Object.fromEntries([['__proto__', '1']]) }],
])('reads %s', (url, address) => {
  // Relative cases start from the folder "packageA/shop": "./list" stays in it, and
  // "../../user/card" climbs out of both levels.
  expect(readAddress(url, 'packageA/shop/index')).toMatchObject(address)
})

it('writes a public address that reads back the same', () => {
  // "%262" is read as "&2" and must be encoded again, or the "&" would split the order in two.
  const [, path = ''] = addressOf('/pay/result?order=1%262', { name: '岚 峰' }).split('#')
  expect(readAddress(path)).toMatchObject({ route: 'pay/result', query: { order: '1&2', name: '岚 峰' } })
})
