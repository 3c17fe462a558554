import { expect, it, vi } from 'vitest'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { getTeamMemberDetail } from './api'

vi.mock('@/phone/core/requestQuietly')

it('encrypts a polled body anew only for another team', async () => {
  const send = vi.mocked(requestQuietly).mockResolvedValue({ code: 200, message: '', data: [] })
  for (const teamUuid of ['t1', 't1', 't2']) await getTeamMemberDetail(teamUuid)
  const [first, again, other] = send.mock.calls.map(([, , body]) => body)
  expect(again).toEqual(first)
  expect(other).not.toEqual(first)
})
