import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { getInviteCodeUser } from '@/community/api/logins'
import { useInviter } from './useInviter'

vi.mock('@/community/api/logins')

const settled = () => new Promise((resolve) => setTimeout(resolve))

it('accepts only the code that is still in the field', async () => {
  vi.mocked(getInviteCodeUser).mockResolvedValue({ nickname: '山野的风', avatar: '', website_name: '' })
  const code = ref('R100200')
  const inviter = useInviter(code)
  await settled()
  expect(inviter.data?.nickname).toBe('山野的风')

  code.value = 'R10020'
  expect(inviter.data).toBeUndefined()

  code.value = 'R100201'
  code.value = 'R10020'
  await settled()
  expect(inviter.data).toBeUndefined()
})
