import { expect, it, vi } from 'vitest'
import { http } from '@/community/core/http'
import { useMembership } from './useMembership'

vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  useUntilVisible: () => async () => {},
}))
vi.mock('@/community/cashier')
vi.mock('@/community/ui/login/session')
vi.mock('@/community/ui/viewer', () => ({ isMember: () => true }))

it.each([
  ['never had one', {}, false],
  ['let it lapse', { expire_time: '2025-03-01', status: 0 }, true],
  ['has one for life', { status: 1 }, true],
])('someone who %s has accepted the agreement before: %j, %s', async (_, data, isChecked) => {
  vi.spyOn(http, 'get').mockResolvedValue({
    statusCode: 200,
    data: { code: 200, msg: 'ok', data },
    header: {},
    config: { url: '' },
  })
  const { membership, isChecked: agreement } = useMembership()
  await membership.reload()
  expect(agreement.value).toBe(isChecked)
  expect(membership.data === null).toBe(!isChecked)
})
