import { beforeEach, expect, it, vi } from 'vitest'
import { rankSearchList } from '@/community/api/rankings'
import { resetMemberState } from '@/community/store/memberState'
import { useSearchRanking } from './lists'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/rankings')

const request = vi.mocked(rankSearchList)
const words = (keyword: string) => [{ id: '1', keyword }]

async function visit() {
  const list = useSearchRanking()
  await list.reload()
  return list
}

beforeEach(() => {
  resetMemberState()
  request.mockReset()
})

it('caches the first page until a pull-down, but never a refusal', async () => {
  request.mockRejectedValueOnce({ code: 400, message: '系统繁忙' })
  expect((await visit()).failure).toBe('系统繁忙')

  request.mockResolvedValueOnce(words('头盔')).mockResolvedValueOnce(words('露营'))
  await visit()
  const list = await visit()
  expect(list.rows).toEqual(words('头盔'))

  await list.refresh()
  expect((await visit()).rows).toEqual(words('露营'))
})

it("doesn't cache a response that was asked for by the member before", async () => {
  request.mockResolvedValueOnce(words('头盔')).mockResolvedValueOnce(words('露营'))
  const late = visit()
  resetMemberState()
  await late
  expect((await visit()).rows).toEqual(words('露营'))
})
