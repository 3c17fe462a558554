import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { bus } from '@/kit/bus'
import { readDirectoryEntry } from '@/community/api/records/forum'
import { useRows } from '@/community/core/pagedList'
import { useBoardList } from './useBoardList'

vi.mock('@/kit/pages')

it('keeps a join although a list that was loading has the board from before', async () => {
  const list = useRows(async () => [readDirectoryEntry({ id: 7, follow_count: 2 })])
  const scope = effectScope()
  scope.run(() =>
    useBoardList(
      () => list.rows,
      () => list.status,
    ),
  )
  const loaded = list.reload()
  bus.emit('membershipChanged', '7', true)
  await loaded
  expect(list.rows).toMatchObject([{ is_member: true, follow_count: 3 }])
  scope.stop()
})
