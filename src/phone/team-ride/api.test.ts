/*
 * Checks the team requests with both ways of sending mocked: `request` for the rider's changes and
 * `requestQuietly` for look-ups. One test covers the reuse of an encrypted body, the others what a
 * change resolves or rejects with when its answer is lost and a look-up has to decide.
 */
import { expect, it, vi } from 'vitest'
import { request } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { createTeam, deleteTeamMember, getTeamMemberDetail } from './api'

vi.mock('@/phone/core/requestQuietly')
// Replaces `request` alone, so that the real `dataOf` and `rowsOf` still read the responses.
vi.mock('@/phone/core/http', async (load) => ({ ...(await load<object>()), request: vi.fn() }))
vi.mock('@/phone/core/http/user', () => ({ UserUtil: { get: () => ({ userId: 'a' }) } }))

it('encrypts a polled body anew only for another team', async () => {
  const send = vi.mocked(requestQuietly).mockResolvedValue({ code: 200, message: '', data: [] })
  for (const teamUuid of ['t1', 't1', 't2']) await getTeamMemberDetail(teamUuid)
  const [first, again, other] = send.mock.calls.map(([, , body]) => body)
  expect(again).toEqual(first)
  expect(other).not.toEqual(first)
})

it('finds the team that was created although the answer was lost, with one look-up', async () => {
  vi.mocked(request).mockRejectedValueOnce({ code: 300, message: 'lost', isUnanswered: true })
  // The reset drops the first test's calls and answers. Only one look-up succeeds here, so a
  // second one would reject.
  vi.mocked(requestQuietly)
    .mockReset()
    .mockResolvedValueOnce({ code: 200, message: '', data: { uuid: 't1' } })
    .mockRejectedValue({ code: 300, message: 'lost', isUnanswered: true })
  expect(await createTeam({ teamName: '晨骑', teamPwd: '' })).toMatchObject({ uuid: 't1' })
})

it('takes a member for removed after a lost answer only if the team no longer lists them', async () => {
  // The members listed afterwards decide: "b" is still among them, so the removal rejects, while
  // "c" is absent and counts as removed.
  vi.mocked(request).mockRejectedValue({ code: 300, message: 'lost', isUnanswered: true })
  vi.mocked(requestQuietly)
    .mockReset()
    .mockResolvedValue({ code: 200, message: '', data: [{ memberId: 'a' }, { memberId: 'b' }] })
  await expect(deleteTeamMember('t1', 'b')).rejects.toMatchObject({ message: 'lost' })
  await expect(deleteTeamMember('t1', 'c')).resolves.toBeUndefined()
})
