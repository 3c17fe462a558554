/*
 * Checks, against a mocked directory, that a second page of members adds to the rows without
 * wiping the departments that came with the first.
 */
import { expect, it, vi } from 'vitest'
import { get_user_department } from '@/community/api/directory'
import { readFollowUser } from '@/community/api/records/member'
import { useDepartments } from './useDepartments'

vi.mock('@/kit/pages')
vi.mock('@/community/api/directory')

it('keeps the departments below a large one when more of its members load without them', async () => {
  // Twenty members split into 15 and 5: only a full first page of 15 sets `has_more`, so that
  // `loadMore` asks for the second.
  const user = Array.from({ length: 20 }, (_, uid) => readFollowUser({ uid: uid + 1 }))
  const department = [{ id: '11', name: '华东分部' }]
  vi.mocked(get_user_department)
    .mockResolvedValueOnce({ department, user: user.slice(0, 15) })
    .mockResolvedValueOnce({ department: [], user: user.slice(15) })
  const { tree, members } = useDepartments(false)
  await tree.switchdepartment({ id: '1', name: '车友会' })
  await members.loadMore()

  expect(members.rows).toHaveLength(20)
  expect(tree.departments).toEqual(department)
})
