/*
 * Follows the address of an order from its first choice to the moment of ordering. The tests feed
 * `useDeliveryAddress` a fake address book, load the address, and then change the book, the
 * network or the page's visibility. What counts is which address is shown and whether the order
 * goes ahead.
 */
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { type AddressBook, readAddress } from '@/community/api/addresses'
import { isResolve } from '@/community/core/launched'
import { useDeliveryAddress } from './deliveryAddress'

vi.mock('@/kit/feedback')
// Vitest hoists this call above the declaration of `page`. That works because `page` is only read
// when the inner function runs, during a test.
vi.mock('@/kit/pages', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  useUntilVisible: () => () => (page.isVisible ? Promise.resolve() : new Promise(() => {})),
}))

/**
 * Shared by all tests and not reset between them: the last one sets it to false, so a test added
 * after that must set it back.
 */
const page = { isVisible: true }
const home = { id: 'home', city: '杭州市', is_default: true }
const work = { id: 'work', city: '宁波市' }

// An asterisk marks the default address and is stripped from the id. With `home*` and `work` in
// the book, a picked `work` still wins over the default.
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

it('asks again for an address that failed to load, before it calls one missing', async () => {
  isResolve()
  const getDefault = vi.fn<AddressBook['getDefault']>(async () => readAddress({ id: 'home' }))
  // Two failures are queued: `reload` uses up the first and the first `askForAddress` the second,
  // whose message is shown. The next request succeeds, so the prompt to choose an address never
  // appears.
  getDefault.mockRejectedValueOnce({ message: '网络繁忙' }).mockRejectedValueOnce({ message: '网络繁忙' })
  const { address, askForAddress } = useDeliveryAddress(
    { list: async () => [], getDefault },
    { addressId: '' },
  )
  await address.reload()

  await askForAddress('请选择收货地址')
  expect(vi.mocked(toast).mock.calls).toEqual([['网络繁忙']])
  await askForAddress('请选择收货地址')
  expect(address.data?.id).toBe('home')
  expect(toast).toHaveBeenCalledOnce()
})

// A new default doesn't replace the address on show, so the order goes ahead. After an edit or a
// deletion the member first sees the current address, and nothing is ordered yet.
it.each([
  ['nothing has changed', [home, work], '杭州市', true],
  [
    'another one is the default',
    [
      { ...home, is_default: false },
      { ...work, is_default: true },
    ],
    '杭州市',
    true,
  ],
  ['it was edited elsewhere', [{ ...home, city: '深圳市' }, work], '深圳市', false],
  ['it was deleted elsewhere', [work], '宁波市', false],
])('when %s, the order goes to the address that is shown, or waits', async (_, changed, city, isOrdered) => {
  isResolve()
  const list = vi.fn<AddressBook['list']>().mockResolvedValue([home, work].map(readAddress))
  // Reads through `list`, so changing that one mock changes both answers together.
  const getDefault = async () => (await list()).find(({ is_default }) => is_default)
  const { address, requireShownAddress } = useDeliveryAddress({ list, getDefault }, { addressId: '' })
  await address.reload()

  list.mockResolvedValue(changed.map(readAddress))
  const order = vi.fn()
  // The empty handler absorbs the rejection that stands for waiting; only a fulfilled promise
  // reaches `order`.
  await requireShownAddress().then(order, () => {})
  expect([address.data?.city, order.mock.calls.length]).toEqual([city, Number(isOrdered)])
})

it('nothing is ordered for whoever goes back while the address is looked up', async () => {
  isResolve()
  const list = async () => [readAddress(home)]
  const { address, requireShownAddress } = useDeliveryAddress(
    { list, getDefault: async () => (await list())[0] },
    { addressId: '' },
  )
  await address.reload()

  const order = vi.fn()
  // Not awaited, because the promise may stay pending once the page is hidden. The lookup starts
  // while the page is visible, and the timeout below lets its promise callbacks run before the
  // check.
  void requireShownAddress().then(order)
  page.isVisible = false
  await new Promise((resolve) => setTimeout(resolve))
  expect(order).not.toHaveBeenCalled()
})
