/*
 * Checks removal from both kinds of favourites against a mocked back-end, above all where requests
 * overlap or fail. The cases cover a partly refused removal, a list that arrives too late, two
 * removals at once, and a removal that worked although its answer got lost.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import {
  type FavouriteColumn,
  getFavouriteColumns,
  removeFavouriteColumn,
} from '@/community/api/columnFavourites'
import { readColumn } from '@/community/api/records/goods'
import { type Favourite, getFavorite, removeFavourites } from '@/community/api/shop'
import './texts'
import { useFavouriteColumns, useFavouriteGoods } from './useFavourites'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/columnFavourites')
vi.mock('@/community/api/shop')

/**
 * Builds the two lists of a columns response, with the given columns in the first and none in the
 * second.
 */
const shelves = (...ids: number[]) => [ids.map((id) => ({ ...readColumn({ id }), is_buy: false })), []]

it('removes only marked columns, and keeps those that the back-end refuses', async () => {
  vi.mocked(getFavouriteColumns)
    .mockResolvedValueOnce(shelves(1, 2, 3))
    .mockResolvedValue(shelves(2, 3))
  // The first removal succeeds and the second is refused, so of the marked 1 and 2 only 2 stays.
  vi.mocked(removeFavouriteColumn).mockResolvedValueOnce('').mockRejectedValueOnce({ code: 400, message: '' })
  const columns = useFavouriteColumns()
  await columns.record.reload()

  // Edit mode alone marks nothing, so remove() must not call the back-end.
  columns.marks.isOn = true
  await columns.remove()
  expect(removeFavouriteColumn).not.toHaveBeenCalled()

  // Holds back a list requested before the removal. It still contains column 1 and arrives last,
  // yet must not bring that column back.
  let arrive = (_: FavouriteColumn[][]): void => {}
  vi.mocked(getFavouriteColumns).mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  void columns.record.reload()
  columns.marks.ids = ['1', '2']
  await columns.remove()
  arrive(shelves(1, 2, 3))
  await flushPromises()
  expect(columns.rows.map(({ id }) => id)).toEqual(['2', '3'])
  expect(toast).toHaveBeenCalledExactlyOnceWith('1项未能取消收藏，请重试')
})

it('deletes a product that is swiped away while another one is being deleted', async () => {
  const product = (pid: string): Favourite => ({
    ...{ pid, key: pid, image: '', store_name: '', price: '' },
    is_zg: false,
  })
  // Acts as the back-end's memory: each removal shortens it, and each later request reads what is
  // left.
  let stored = ['1', '2', '3'].map(product)
  vi.mocked(getFavorite).mockImplementation(async () => stored)
  vi.mocked(removeFavourites).mockImplementation(async (_, keys) => {
    stored = stored.filter(({ key }) => !keys.includes(key))
  })
  const goods = useFavouriteGoods()
  await goods.record.reload()

  // The second call starts before the first has finished, and neither product may survive.
  await Promise.all([goods.remove(['1']), goods.remove(['2'])])
  expect(goods.record.data?.map(({ pid }) => pid)).toEqual(['3'])
})

it('calls no removal a failure whose answer alone got lost', async () => {
  const lost = { code: 0, message: '', isUnanswered: true }
  const helmet: Favourite = { pid: '1', key: '1', image: '', store_name: '', price: '', is_zg: false }
  // The list is empty from the second request on, as if the removal had taken effect despite the
  // rejection.
  vi.mocked(getFavorite).mockResolvedValueOnce([helmet]).mockResolvedValue([])
  vi.mocked(removeFavourites).mockRejectedValue(lost)
  vi.mocked(getFavouriteColumns).mockResolvedValueOnce(shelves(1)).mockResolvedValue(shelves())
  vi.mocked(removeFavouriteColumn).mockRejectedValue(lost)
  const goods = useFavouriteGoods()
  const columns = useFavouriteColumns()
  await Promise.all([goods.record.reload(), columns.record.reload()])
  // The mock still holds calls from earlier tests, which would spoil the count below.
  vi.mocked(toast).mockClear()

  await goods.remove(['1'])
  columns.marks.ids = ['1']
  await columns.remove()
  // The single toast is that of the columns; the products go without a message.
  expect(toast).toHaveBeenCalledExactlyOnceWith('取消收藏成功')
})
