/*
 * Checks that a login start is accepted once, within its time limit, and only for the service and
 * member it was stored for. Fake time moves the clock between leaving and returning.
 */
import { expect, it, vi } from 'vitest'
import { goToAddress } from '@/kit/system'
import { leaveForLogin, takeLoginStart } from './login'

vi.mock('@/kit/system', async (load) => ({ ...(await load<object>()), goToAddress: vi.fn() }))

it.each([
  { service: 'platform', minutes: 9, isTaken: true },
  { service: 'platform', minutes: 10, isTaken: false },
  { service: 'wechat', minutes: 10, isTaken: false },
  { service: 'wecom', minutes: 0, isTaken: true },
] as const)('takes a login by $service after $minutes minutes: $isTaken', ({ service, minutes, isTaken }) => {
  vi.useFakeTimers()
  leaveForLogin(service, 'https://login.example/')
  expect(goToAddress).toHaveBeenCalledWith('https://login.example/')
  vi.advanceTimersByTime(minutes * 60_000)
  expect(takeLoginStart(service === 'wechat' ? 'wecom' : 'wechat')).toBe(false)
  // Asking for the wrong service above left the record in place. The first matching call removes
  // it even when too old: exactly 10 minutes already fails.
  expect([takeLoginStart(service), takeLoginStart(service)]).toEqual([isTaken, false])
  vi.useRealTimers()
})

it('links an account of another service only to the member who asked for it', () => {
  leaveForLogin('wecom', 'https://login.example/', '7')
  // Neither a missing member nor '8' matches '7', and a mismatch removes nothing.
  expect([takeLoginStart('wecom'), takeLoginStart('wecom', '8'), takeLoginStart('wecom', '7')]).toEqual([
    false,
    false,
    true,
  ])
})
