/*
 * Checks that an exchange left while its order is being placed can be ordered again with identical
 * data. The API, page and feedback modules are mocked, and the order request is held open so that
 * the first attempt is still pending when the second begins.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { webStorage } from '@/kit/storage'
import { pointsAddresses, readAddress } from '@/community/api/addresses'
import { getPointsGoodsDetail } from '@/community/api/pointsGoods'
import { pointsOrderConfirm } from '@/community/api/pointsOrders'
import { readPointsGoods } from '@/community/api/records/pointsGoods'
import { isResolve } from '@/community/core/launched'
import { useExchange } from './useExchange'

vi.mock('@/kit/feedback', () => ({ confirm: async () => true, toast() {} }))
vi.mock('@/kit/pages', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  onBackRequest() {},
  usePage: () => ({ isVisible: true }),
  useUntilVisible: () => async () => {},
}))
vi.mock('@/community/api/pointsGoods')
vi.mock('@/community/api/pointsOrders')
vi.mock('@/community/core/navigation/back')
vi.mock('@/community/ui/viewer', () => ({ viewerId: () => '7' }))

const address = readAddress({ id: 1 })

beforeEach(() => {
  webStorage.clear()
  isResolve()
  vi.spyOn(pointsAddresses, 'list').mockResolvedValue([address])
  vi.spyOn(pointsAddresses, 'getDefault').mockResolvedValue(address)
  vi.mocked(getPointsGoodsDetail).mockResolvedValue(readPointsGoods({ id: 3001 }))
  // A promise that never settles keeps each order on its way for the whole test.
  vi.mocked(pointsOrderConfirm).mockReturnValue(new Promise(() => {}))
})

it('orders the same again for whoever has gone back while the first order was on its way', async () => {
  // Each call builds a new exchange, as another visit to the page would, and loads goods and
  // address first because `confirmOrder` reads both.
  async function open() {
    const exchange = useExchange('3001')
    await exchange.goods.reload()
    await exchange.address.reload()
    return exchange
  }
  const left = await open()
  // The second order must carry this note too, although `goBack` calls `clear` in between.
  left.form.mark = '放门卫'
  // Not awaited, since it can't finish while the request is pending.
  void left.confirmOrder()
  await vi.waitFor(() => expect(pointsOrderConfirm).toHaveBeenCalledOnce())
  await left.goBack()

  void (await open()).confirmOrder()
  await vi.waitFor(() => expect(pointsOrderConfirm).toHaveBeenCalledTimes(2))
  const [first, second] = vi.mocked(pointsOrderConfirm).mock.calls
  expect(second).toEqual(first)
})
