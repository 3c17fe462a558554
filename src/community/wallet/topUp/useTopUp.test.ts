/*
 * Checks that reloading the offer keeps the member's choice of a package. Page hooks, API,
 * cashier, store and binding gate are mocked, and each reload uses up one prepared answer.
 */
import { expect, it, vi } from 'vitest'
import { type TokenRechargeMeal, topupTokens } from '@/community/api/wallet'
import { useTopUp } from './useTopUp'

vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => ({ query: {} }),
  onLoad: vi.fn(),
  onShow: vi.fn(),
}))
vi.mock('@/community/api/wallet')
vi.mock('@/community/cashier')
vi.mock('@/community/store')
vi.mock('../useBindingGate')

it('keeps the chosen package when the one before it is no longer sold', async () => {
  const small = { id: '1', token_num: 60, money: '6.00' }
  const large = { id: '2', token_num: 300, money: '30.00' }
  const sell = (...meal: TokenRechargeMeal[]) =>
    vi.mocked(topupTokens).mockResolvedValueOnce({
      money: { token_ios: 0, token_other: 0 },
      recharge_remark: { name: '', content: '' },
      meal,
    })

  const topUp = useTopUp()
  sell(small, large)
  await topUp.offer.reload()
  expect(topUp.chosen).toEqual(small)
  topUp.chosenId = large.id
  // The large package moves from index 1 to index 0 here, so a choice kept by position would lose
  // it, while one kept by id finds it.
  sell(large)
  await topUp.offer.reload()
  expect(topUp.chosen).toEqual(large)
})
