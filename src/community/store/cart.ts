import { defineStore } from 'pinia'
import { getCartNumbers } from '@/community/api/members'
import { memberRef, useLatestInSession } from './memberState'

/** The counts on the top bars of the mall (`cartNumber`) and the school (`goodsCount`). One request loads both. */
export const useCartCounts = defineStore('cartCounts', () => {
  const cartNumber = memberRef(() => 0)
  const goodsCount = memberRef(() => 0)
  const latest = useLatestInSession()

  async function refreshCartNum(): Promise<void> {
    const isLatest = latest.start()
    const { cart_num, book_num } = await getCartNumbers()
    if (!isLatest()) return
    cartNumber.value = cart_num
    goodsCount.value = book_num
  }

  return { cartNumber, goodsCount, refreshCartNum, getGoodsNum: refreshCartNum }
})
