/*
 * Pins the signature to a known digest and checks the length of random ids.
 */
import { expect, it } from 'vitest'
import { getUuid, setSign } from './signing'

it('signs the values whatever their order, and leaves them alone', () => {
  const values = { size: 2000000, status: '2', dmsKey: 'tspService' }
  // sha1('2' + '2000000' + 'key' + 'tspService')
  expect(setSign(values, 'key')).toBe('dc84c667942f7da013e702c707ff52c298b185dc')
  expect(setSign({ dmsKey: 'tspService', status: 2, size: '2000000' }, 'key')).toBe(setSign(values, 'key'))
  // `setSign` adds the key to an array of its own, never to `values`.
  expect(Object.keys(values)).toHaveLength(3)
})

it('draws ids of the wanted length', () => {
  // An odd length rounds up: 7 digits take 4 bytes, whose 8 digits are cut to 7.
  expect(getUuid(7)).toMatch(/^[0-9a-f]{7}$/)
  expect(getUuid(32)).not.toBe(getUuid(32))
})
