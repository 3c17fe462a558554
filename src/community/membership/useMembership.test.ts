/*
 * Checks `useMembership` with HTTP, login and cashier mocked: when the agreement counts as
 * accepted, that a member for life is sold nothing, and what survives the way through the login. A
 * "visit" is a fresh call of `useMembership`, as a newly opened page would make.
 */
import { expect, it, vi } from 'vitest'
import { http } from '@/community/core/http'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { isMember } from '@/community/ui/viewer'
import { useMembership } from './useMembership'

/**
 * One object for each call of `usePage`, so successive visits share their query.
 */
const query = {}

vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => ({ query }),
}))
vi.mock('@/community/cashier')
vi.mock('@/community/ui/login/session')
vi.mock('@/community/ui/viewer', () => ({ isMember: vi.fn(() => true) }))

const answer = (data: unknown) => ({
  statusCode: 200,
  data: { code: 200, msg: 'ok', data },
  header: {},
  config: { url: '' },
})

// An empty answer has to read as null, because the agreement counts as accepted as soon as there
// is a membership.
it.each([
  ['never had one', {}, false],
  ['let it lapse', { expire_time: '2025-03-01', status: 0 }, true],
  ['has one for life', { status: 1 }, true],
])('someone who %s has accepted the agreement before: %j, %s', async (_, data, isChecked) => {
  vi.spyOn(http, 'get').mockResolvedValue(answer(data))
  const { membership, isChecked: agreement } = useMembership()
  await membership.reload()
  expect(agreement.value).toBe(isChecked)
  expect(membership.data === null).toBe(!isChecked)
})

it('sells nothing to a member for life, though the membership had failed to load', async () => {
  vi.mocked(judgeLoginRedirect).mockReturnValue(true)
  const order = vi.spyOn(http, 'change').mockResolvedValue(answer({}))
  const get = vi.spyOn(http, 'get').mockResolvedValue(answer([{ id: 1, status: 1 }]))
  const { plans, membership, enter } = useMembership()
  await plans.reload()
  // Fails once and then succeeds, so the first reload leaves a failure behind and `enter` has to
  // load again before it can tell.
  get.mockRejectedValueOnce({ code: 500, message: '' }).mockResolvedValue(answer({ status: 1 }))
  await membership.reload()

  await enter()
  // The answer has no expiry, which reads as "" and stands for a membership for life.
  expect(membership.data?.expire_time).toBe('')
  expect(order).not.toHaveBeenCalled()
})

it('still has what a guest chose and ticked when buying led to the login, and only on the page that follows', async () => {
  vi.spyOn(http, 'get').mockResolvedValue(answer([1, 2].map((id) => ({ id, status: 1 }))))
  const visit = async () => {
    const membership = useMembership()
    await membership.plans.reload()
    return membership
  }
  const guest = await visit()
  expect(guest.buyItem.value?.id).toBe('1')
  guest.chosenId.value = '2'
  guest.isChecked.value = true
  // Ticking alone hands nothing over; the tick belongs to the visit that made it.
  expect((await visit()).isChecked.value).toBe(false)

  vi.mocked(judgeLoginRedirect).mockReturnValue(false)
  // `buy` asks again at its end, and the tick is handed over because the viewer is then no member.
  vi.mocked(isMember).mockReturnValueOnce(true).mockReturnValue(false)
  await guest.buy()
  const member = await visit()
  expect(member.buyItem.value?.id).toBe('2')
  expect(member.isChecked.value).toBe(true)
  // The visit before has used up the tick, as each call of `useMembership` clears it.
  expect((await visit()).isChecked.value).toBe(false)
})
