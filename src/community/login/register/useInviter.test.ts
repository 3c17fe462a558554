/*
 * Changes the invite-code field directly, against a mocked lookup, to check two rules. A member is
 * shown only while the field still holds the code that was looked up, and a retry is offered only
 * if the lookup got no answer.
 */
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { getInviteCodeUser } from '@/community/api/logins'
import { useInviter } from './useInviter'

vi.mock('@/community/api/logins')

const settled = () => new Promise((resolve) => setTimeout(resolve))

it('accepts only the code that is still in the field', async () => {
  vi.mocked(getInviteCodeUser).mockResolvedValue({ nickname: '山野的风', avatar: '', website_name: '' })
  const code = ref('R100200')
  const { inviter } = useInviter(code)
  await settled()
  expect(inviter.data?.nickname).toBe('山野的风')

  code.value = 'R10020'
  expect(inviter.data).toBeUndefined()

  // Both changes come in one tick, so the lookup of R100201 is already under way when the field
  // becomes too short. Its late answer must not bring a member back.
  code.value = 'R100201'
  code.value = 'R10020'
  await settled()
  expect(inviter.data).toBeUndefined()
})

it.each([
  ['that got no answer can be repeated', true],
  ['that refused the code is final', false],
])('a lookup %s', async (_, isUnanswered) => {
  vi.mocked(getInviteCodeUser).mockRejectedValueOnce({ message: '', isUnanswered })
  const code = ref('R100200')
  const { canRetry } = useInviter(code)
  await settled()
  expect(canRetry.value).toBe(isUnanswered)

  code.value = 'R10020'
  expect(canRetry.value).toBe(false)
})
