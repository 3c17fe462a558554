import { defineStore } from 'pinia'
import type { DataRecord } from '@/kit/data'
import { draftRef } from '../memberState'
import { toggler } from '../setters'

export type Goods = DataRecord & { id: string | number }

const idOf = ({ id }: Goods): string => String(id)

/** The goods to attach to a post: from the mall (`shareGoodsList`) and from paid columns (`shareGoodsListBook`). */
export const usePickedGoods = defineStore('pickedGoods', () => {
  const shareGoodsList = draftRef<Goods[]>(() => [])
  const shareGoodsListBook = draftRef<Goods[]>(() => [])

  function clearShareGoodsList(): void {
    shareGoodsList.value = []
    shareGoodsListBook.value = []
  }

  return {
    shareGoodsList,
    shareGoodsListBook,
    updateShareGoodsList: toggler(shareGoodsList, idOf),
    updateShareGoodsListBook: toggler(shareGoodsListBook, idOf),
    clearShareGoodsList,
  }
})
