/*
 * Checks how a bill appears in the list and in its detail, from raw fields read by readBill.
 */
import { expect, it } from 'vitest'
import { readBill } from '@/community/api/wallet'
import { detailAmount, lineAmount, lineTime } from './model'

// The three strings are the list amount, the detail amount and the time shown. Numbers and numeric
// strings are mixed on purpose, as readBill has to accept both.
it.each([
  [{ order_type: 2, amount: '8.50', amount_type: 1 }, '+8.50', '+¥8.50', 'created'],
  [{ order_type: '3', amount: '199.00', amount_type: '0' }, '-199', '-¥199', 'paid'],
  [{ order_type: 5, amount: '50.00', amount_type: 0 }, '50', '-¥50', 'created'],
  [{ order_type: 1, amount: '0.00', amount_type: 0 }, '-0', '', 'created'],
])('shows %j in its line and its detail', (fields, ...expected) => {
  const bill = readBill({ ...fields, create_time: 'created', pay_time: 'paid' })
  expect([lineAmount(bill), detailAmount(bill), lineTime(bill)]).toEqual(expected)
})
