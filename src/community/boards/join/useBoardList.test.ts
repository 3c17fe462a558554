import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { bus } from '@/kit/bus'
import { delay } from '@/kit/delay'
import { usePage } from '@/kit/pages'
import { getForumPower } from '@/community/api/boardRights'
import { readDirectoryEntry } from '@/community/api/records/forum'
import { useRows } from '@/community/core/pagedList'
import { open } from '@/community/core/routes'
import { withSpinner } from '@/community/ui/page/spinner'
import { useBoardList } from './useBoardList'

vi.mock('@/kit/pages')
vi.mock('@/community/api/boardRights')
vi.mock('@/community/api/boards')
vi.mock('@/community/ui/page/spinner')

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

it('opens the board that was tapped last, though the one before is still being checked', async () => {
  vi.mocked(usePage, { partial: true }).mockReturnValue({ isVisible: true })
  vi.mocked(withSpinner).mockImplementation((request) => delay(1).then(() => request))
  vi.mocked(getForumPower, { partial: true }).mockResolvedValue({ visit: { visit: true } })
  const { openForumDetail } = useBoardList(() => [])
  await Promise.all([7, 7, 8].map((id) => openForumDetail(readDirectoryEntry({ id }))))
  expect(getForumPower).toHaveBeenCalledTimes(2)
  expect(open).toHaveBeenCalledExactlyOnceWith('/packageA/forum-detail/normal', { query: { fid: '8' } })
})
