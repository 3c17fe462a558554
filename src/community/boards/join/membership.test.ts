import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { getForumDetail, joinExitForum } from '@/community/api/boards'
import { readForum } from '@/community/api/records/forum'
import { joinExitForumFn } from './membership'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/boards')

it.each([
  ['was carried out', true],
  ['never arrived', false],
])('joins at the second tap, after a request without a response that %s', async (_, hasArrived) => {
  setActivePinia(createPinia())
  const board = readForum({ id: 7 })
  let is_member = false
  let shown = false
  bus.on('membershipChanged', (_, isMember) => (shown = isMember))
  vi.mocked(getForumDetail).mockImplementation(async () => ({
    forum: { ...board, is_member },
    detail_top: undefined,
    notice: [],
    thread: [],
  }))
  vi.mocked(joinExitForum)
    .mockImplementationOnce(async () => {
      is_member = hasArrived
      throw new Error('lost')
    })
    .mockImplementation(async () => {
      is_member = !is_member
      return { info: '操作成功', needsApplication: false, audit_message: '' }
    })

  await expect(joinExitForumFn(board, false)).rejects.toThrow('lost')
  await joinExitForumFn(board, false)

  expect({ is_member, shown }).toEqual({ is_member: true, shown: true })
})
