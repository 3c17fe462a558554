import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { getFavouriteColumns, removeFavouriteColumn } from '@/community/api/columnFavourites'
import { readColumn } from '@/community/api/records/goods'
import './texts'
import { useFavouriteColumns } from './useFavourites'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/columnFavourites')

it('removes only marked columns, and keeps those that the back-end refuses', async () => {
  vi.mocked(getFavouriteColumns).mockResolvedValue([
    [1, 2, 3].map((id) => ({ ...readColumn({ id }), is_buy: false })),
    [],
  ])
  vi.mocked(removeFavouriteColumn).mockResolvedValueOnce('').mockRejectedValueOnce({ code: 400, message: '' })
  const columns = useFavouriteColumns()
  await columns.record.reload()

  columns.marks.isOn = true
  await columns.remove()
  expect(removeFavouriteColumn).not.toHaveBeenCalled()

  columns.marks.ids = ['1', '2']
  await columns.remove()
  expect(columns.rows.map(({ id }) => id)).toEqual(['2', '3'])
  expect(toast).toHaveBeenCalledExactlyOnceWith('1项未能取消收藏，请重试')
})
