/*
 * Checks what a further try of a withdrawal does after one that failed. The fake payout returns
 * the time that it is given, so the result tells the outcomes apart: the old time means a repeat,
 * the present time a new payout, and undefined that the member was sent to the records. Calling
 * `open` again stands for coming back to the page, where the earlier try is known from storage
 * only.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { record, text } from '@/kit/fields'
import { setNetworkStatus } from '@/kit/network'
import { webStorage } from '@/kit/storage'
import { replace } from '@/community/core/routes'
import { usePayoutForm } from './payoutForm'

vi.mock('@/kit/feedback')
vi.mock('@/community/core/routes')
// Reading `uid` inside the function lets a test change who is logged in, and puts the read off
// until the variable exists, since `vi.mock` runs before it.
vi.mock('../../viewer', () => ({ viewerId: () => uid }))

const HOUR_MS = 3_600_000
const RECORDS = '/packageB/wallet/withdraw_record'
const lost = { isUnanswered: true }
const refused = { code: 400 }
let uid = '7'

beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  uid = '7'
  // A status left over from an offline test would make a lost answer count as a payout that was
  // never sent.
  setNetworkStatus(undefined)
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

/** Types an amount and sends it. `send` resolves with when the payout was first tried. */
function open(amount = '50') {
  const payout = usePayoutForm('payout', record({ amount: text }), RECORDS)
  payout.form.amount = amount
  const send = () => payout.send({ amount }, async (firstTry) => firstTry)
  const fail = (reason: object) =>
    expect(payout.send({ amount }, () => Promise.reject(reason))).rejects.toBe(reason)
  return { ...payout, send, fail }
}

// A logout doesn't empty the storage that `unsettled` uses, so the try is still known. The name of
// its entry begins with the viewer's id, so member 8 doesn't find the try of member 7.
it.each<[string, 'is repeated' | 'is a new one' | 'waits for the records', object, () => unknown]>([
  ['a lost answer', 'is repeated', lost, () => {}],
  ['a lost answer and a logout', 'is repeated', lost, () => webStorage.clear()],
  ['a lost answer and an hour', 'waits for the records', lost, () => vi.advanceTimersByTime(HOUR_MS)],
  ['a lost answer and another member’s login', 'is a new one', lost, () => (uid = '8')],
  ['a refusal', 'is a new one', refused, () => {}],
])('after %s, a payout %s', async (_, outcome, reason, happen) => {
  const started = Date.now()
  await open().fail(reason)
  // Sets the time of a new payout apart from that of a repeat.
  vi.advanceTimersByTime(1)
  happen()

  const { form, send } = open()
  const firstTries = {
    'is repeated': started,
    'is a new one': Date.now(),
    'waits for the records': undefined,
  }
  expect(await send()).toBe(firstTries[outcome])
  expect(vi.mocked(replace).mock.lastCall).toEqual(firstTries[outcome] ? undefined : [RECORDS])
  // The form is empty even if the payout waits for the records, because the same amount isn't
  // offered for sending again.
  expect(form.amount).toBe('')
})

it('after a lost answer, the balance without the amount is no reason against trying again', async () => {
  const first = open()
  expect(first.limitOf('50')).toBe('50')
  await first.fail(lost)

  const { limitOf, fail } = open()
  // The first try may already have taken the 50, so a balance of 0 doesn't count as a limit. The
  // refusal settles the matter, and the limit is back.
  expect(limitOf('0')).toBeUndefined()
  await fail(refused)
  expect(limitOf('0')).toBe('0')
})

it('after a lost answer, another amount waits until the records were seen', async () => {
  await open().fail(lost)

  const { form, send } = open('20')
  expect(await send()).toBeUndefined()
  expect(vi.mocked(replace)).toHaveBeenCalledWith(RECORDS)
  expect(form.amount).toBe('20')
  // Sending the member to the records also forgot the first try, so this one starts afresh.
  expect(await send()).toBe(Date.now())
})

// Only a phone that was offline both before and after the try can't have sent anything. In the
// other two cases the request may have got out.
it.each([
  ['offline from beginning to end', 'is paid out at once', false, false],
  ['offline at the end', 'waits', true, false],
  ['offline at the beginning', 'waits', false, true],
])('after a try that was %s, another amount %s', async (_, outcome, before, after) => {
  const connect = (isConnected: boolean) => setNetworkStatus({ isConnected, networkType: '4g' })
  connect(before)
  const failed = open().fail(lost)
  connect(after)
  await failed
  expect(await open('20').send()).toBe(outcome === 'waits' ? undefined : Date.now())
})

it('still repeats a payout that was tried again offline', async () => {
  const started = Date.now()
  const { fail, send } = open()
  await fail(lost)
  vi.advanceTimersByTime(1)
  setNetworkStatus({ isConnected: false, networkType: 'none' })
  await fail(lost)
  // The offline failure puts the earlier try back instead of forgetting it, as that one may have
  // been paid out.
  expect(await send()).toBe(started)
})
