import { beforeEach, expect, it, vi } from 'vitest'
import { record, text } from '@/kit/fields'
import { webStorage } from '@/kit/storage'
import { replace } from '@/community/core/routes'
import { usePayoutForm } from './payoutForm'

vi.mock('@/kit/feedback')
vi.mock('@/community/core/routes')
vi.mock('../../page/lateSaves', () => ({ useLateSave: () => () => {} }))
vi.mock('../../viewer', () => ({ viewerId: () => '7' }))

const HOUR_MS = 3_600_000
const RECORDS = '/packageB/wallet/withdraw_record'
const open = () => usePayoutForm('payout', record({ amount: text }), RECORDS)

beforeEach(() => {
  vi.clearAllMocks()
  webStorage.clear()
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

it.each([
  [{ isUnanswered: true }, HOUR_MS - 1, true],
  [{ isUnanswered: true }, HOUR_MS, false],
  [{ code: 400 }, HOUR_MS, true],
])('after the failure %j, a try %i ms later pays out: %s', async (reason, later, paysOut) => {
  const first = open()
  first.form.amount = '50'
  await expect(first.send(() => Promise.reject(reason))).rejects.toBe(reason)
  vi.advanceTimersByTime(later)

  const { form, send } = open()
  expect(form.amount).toBe('50')
  const payOut = vi.fn(async () => 'sent')
  expect(await send(payOut)).toBe(paysOut ? 'sent' : undefined)
  expect(payOut).toHaveBeenCalledTimes(Number(paysOut))
  expect(vi.mocked(replace).mock.lastCall).toEqual(paysOut ? undefined : [RECORDS])
  expect(form.amount).toBe('')
})

it('after a lost answer, the balance without the amount is no reason against trying again', async () => {
  const first = open()
  expect(first.limitOf('50')).toBe('50')
  first.form.amount = '50'
  await expect(first.send(() => Promise.reject({ isUnanswered: true }))).rejects.toBeTruthy()

  const { limitOf, send } = open()
  expect(limitOf('0')).toBeUndefined()
  await expect(send(() => Promise.reject({ code: 400 }))).rejects.toBeTruthy()
  expect(limitOf('0')).toBe('0')
})

it('after a lost answer, another amount waits until the records were seen', async () => {
  const first = open()
  first.form.amount = '50'
  await expect(first.send(() => Promise.reject({ isUnanswered: true }))).rejects.toBeTruthy()

  const { form, send } = open()
  form.amount = '20'
  const payOut = vi.fn(async () => 'sent')
  expect(await send(payOut)).toBeUndefined()
  expect(vi.mocked(replace)).toHaveBeenCalledWith(RECORDS)
  expect([form.amount, payOut.mock.calls.length]).toEqual(['20', 0])
  expect(await send(payOut)).toBe('sent')
})
