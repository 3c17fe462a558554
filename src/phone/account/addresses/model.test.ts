/*
 * Checks the validation rules and the default mark on plain objects, without storage.
 */
import { expect, it } from 'vitest'
import { addressFault, defaultIdOf, withAddress } from './model'

const home = {
  id: '1',
  receiver: '林风',
  phone: '13800000001',
  dq: '浙江省 杭州市 西湖区',
  regionIds: ['330000', '330100', '330106'],
  address: '文晖路 8 号',
  isDefault: true,
}

// The first row changes nothing and passes. `23800000001` does not start with 1 and `1380000000`
// has only ten digits, so both break the phone rule.
it.each([
  [{}, undefined],
  [{ receiver: ' ' }, 'addresses.enterReceiver'],
  [{ phone: '23800000001' }, 'addresses.wrongPhone'],
  [{ phone: '1380000000' }, 'addresses.wrongPhone'],
  [{ dq: '' }, 'app.pleaseSelectRegion'],
])('checks an address with %j', (change, fault) => {
  expect(addressFault({ ...home, ...change })).toBe(fault)
})

it('moves the default mark, and edits in place', () => {
  const book = withAddress([home], { ...home, id: '2' })
  expect(defaultIdOf(book)).toBe('2')
  // Saving id 1 as the default again takes the mark from id 2, and the entry keeps its first
  // place.
  expect(withAddress(book, { ...home, receiver: '周舟' })).toMatchObject([
    { receiver: '周舟', isDefault: true },
    { id: '2', isDefault: false },
  ])
})
