import { defineStore } from 'pinia'
import { getCartNumbers } from '@/community/api/members'
import { memberRef, watchSession } from './memberState'

/** The counts on the top bars of the mall (`cartNumber`) and the school (`goodsCount`). One request loads both. */
export const useCartCounts = defineStore('cartCounts', () => {
  const cartNumber = memberRef(() => 0)
  const goodsCount = memberRef(() => 0)

  async function refreshCartNum(): Promise<void> {
    const isSameSession = watchSession()
    const { cart_num, book_num } = await getCartNumbers()
    if (!isSameSession()) return
    cartNumber.value = cart_num
    goodsCount.value = book_num
  }

  return { cartNumber, goodsCount, refreshCartNum, getGoodsNum: refreshCartNum }
})
