import { expect, it } from 'vitest'
import { type AddressBook, readAddress } from '@/community/api/addresses'
import { isResolve } from '@/community/core/launched'
import { useDeliveryAddress } from './deliveryAddress'

it.each([
  ['the picked address', ['home*', 'work'], 'work', 'work'],
  ['the default in place of a picked one that is gone', ['work', 'home*'], 'garage', 'home'],
  ['the only address', ['home'], '', 'home'],
  ['none of several without a default', ['home', 'work'], '', undefined],
])('an order goes to %s', async (_, ids, addressId, expected) => {
  isResolve()
  const list = ids.map((id) => readAddress({ id: id.replace('*', ''), is_default: id.endsWith('*') }))
  const book: Pick<AddressBook, 'list' | 'getDefault'> = {
    list: async () => list,
    getDefault: async () => list.find(({ is_default }) => is_default),
  }
  const { address } = useDeliveryAddress(book, { addressId })
  await address.reload()
  expect(address.data?.id).toBe(expected)
})
