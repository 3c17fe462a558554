/*
 * Keeps the goods picked for the newest open editor, in two independent lists that are toggled
 * item by item.
 */
import { defineStore } from 'pinia'
import type { DataRecord } from '@/kit/data'
import { toggler } from '../setters'
import { ownPicks } from './ownPicks'

export type Goods = DataRecord & { id: string | number }

/**
 * Ids are compared as text, so 7 and "7" are the same item.
 */
const idOf = ({ id }: Goods): string => String(id)

/** The goods to attach to a post: from the mall (`shareGoodsList`) and from paid columns (`shareGoodsListBook`). */
export const usePickedGoods = defineStore('pickedGoods', () => {
  const goods = ownPicks<Goods[]>(() => [])
  const columns = ownPicks<Goods[]>(() => [])
  const shareGoodsList = goods.newest
  const shareGoodsListBook = columns.newest

  // Empties the newest editor's picks; editors below it keep theirs.
  function clearShareGoodsList(): void {
    shareGoodsList.value = []
    shareGoodsListBook.value = []
  }

  return {
    shareGoodsList,
    shareGoodsListBook,
    startGoods: () => ({ goods: goods.start(), columns: columns.start() }),
    updateShareGoodsList: toggler(shareGoodsList, idOf),
    updateShareGoodsListBook: toggler(shareGoodsListBook, idOf),
    clearShareGoodsList,
  }
})
