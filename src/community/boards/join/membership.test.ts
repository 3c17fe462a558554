import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { confirm } from '@/kit/feedback'
import { getForumDetail, joinBlock } from '@/community/api/boards'
import { getInviteCodeInfo } from '@/community/api/circles'
import { readForum } from '@/community/api/records/forum'
import { joinExitForumFn } from './membership'

vi.mock('@/kit/feedback')

const reply = (data: unknown) => Response.json({ code: 200, msg: 'ok', data })

it.each([
  ['after a request without a response that was carried out', true, true],
  ['after one that never arrived', true, false],
  ['after an invitation was accepted elsewhere', false, true],
])('joins where the page offers it, also %s', async (_, isRepeated, wasMember) => {
  setActivePinia(createPinia())
  let [is_member, shown, isLost] = [!isRepeated && wasMember, false, isRepeated]
  bus.on('membershipChanged', (_, isMember) => (shown = isMember))
  vi.stubGlobal('fetch', async (url: string) => {
    if (!url.includes('addToForum')) return reply({ forum: { id: 7, is_member } })
    if (isLost) {
      ;[isLost, is_member] = [false, wasMember]
      throw new TypeError('lost')
    }
    is_member = !is_member
    return reply({ info: '操作成功' })
  })

  const board = readForum({ id: 7 })
  if (isRepeated) await expect(joinExitForumFn(board, false)).rejects.toMatchObject({ isUnanswered: true })
  await joinExitForumFn(board, false)

  expect({ is_member, shown }).toEqual({ is_member: true, shown: true })
})

it('leaves nothing with an expired session, to which the board looks as if it was never joined', async () => {
  const expired = { code: 400, msg: 'error', data: { info: '请先登录', need_login: 1 } }
  vi.stubGlobal('fetch', async (url: string) =>
    url.includes('forumIndex') ? reply({ forum: { id: 7 } }) : Response.json(expired),
  )
  vi.mocked(confirm).mockResolvedValue(true)
  await expect(joinExitForumFn(readForum({ id: 7 }), true)).rejects.toMatchObject({ message: '请先登录' })
})

it.each([
  ['an application', () => joinBlock({ fid: '8', reason: '' })],
  ['an invitation', () => getInviteCodeInfo({ code: 'ring8', fid: '8', audit: true })],
])('shows that the member was let in after %s, though the board is cached', async (_, apply) => {
  let is_member = false
  vi.stubGlobal('fetch', async (url: string) =>
    reply(url.includes('forumIndex') ? { forum: { id: 8, is_member } } : { info: '已申请' }),
  )
  await apply()
  await getForumDetail('8')
  is_member = true
  vi.resetModules()
  const reloaded = await import('@/community/api/boards')
  expect((await reloaded.getForumDetail('8')).forum.is_member).toBe(true)
})
