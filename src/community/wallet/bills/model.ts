/*
 * Turns wallet bills into the strings that the list and detail pages show, and builds the entries
 * of their two filters. Amounts share one signed form, from which the list drops the sign for
 * withdrawals and to which the detail adds a currency. The status of a withdrawal is looked up
 * among the filter entries, so both use the same words.
 */
import dayjs from 'dayjs'
import { asNumber } from '@/kit/data'
import { t } from '@/kit/text'
import type { WalletBillLine } from '@/community/api/wallet'
import { price, unitAfter } from '@/community/core/format'
import { ORDER_TYPE } from '@/community/ui/payment/paymentPlugin'
import { tokenName } from '@/community/ui/viewer'

export const BillType = { mall: 3, withdrawal: 5, refund: 6, tip: 11 } as const

/**
 * Turned into the string "-1" in withdrawalFilters, because withdrawalStatus compares strings.
 */
export const WITHDRAWAL_FAILED = -1

export interface FilterEntry {
  type: string
  title: string
}

export const ALL = 'all'

/**
 * A function rather than a constant, so the titles are looked up at each call and not once on
 * import.
 */
export const billFilters = (): FilterEntry[] => [
  { type: ALL, title: t('bills.all') },
  ...['1', '2', '3', '4', '5', '6', '7'].map((type) => ({ type, title: ORDER_TYPE(type) })),
]

export const withdrawalFilters = (): FilterEntry[] => [
  { type: ALL, title: t('bills.all') },
  { type: '0', title: t('bills.underWay') },
  { type: '1', title: t('bills.arrived') },
  { type: String(WITHDRAWAL_FAILED), title: t('bills.failed') },
]

/** How far a withdrawal has come. */
export const withdrawalStatus = ({ status }: WalletBillLine): string | undefined =>
  withdrawalFilters().find(({ type }) => type === String(status))?.title

/**
 * An amount_type of 0 gives a minus and any other number a plus: "199.00" with 0 becomes "-199".
 */
const signedAmount = ({ amount, amount_type }: WalletBillLine) => `${amount_type ? '+' : '-'}${price(amount)}`

/** A withdrawal has no sign in a list, where it may be under way or have failed. */
export const lineAmount = (bill: WalletBillLine): string =>
  bill.order_type === BillType.withdrawal ? price(bill.amount) : signedAmount(bill)

/** With its currency: "-¥12", or "-30 岚币". */
export function detailAmount(bill: WalletBillLine): string {
  // A zero amount gets no text at all, which avoids a line such as "-¥0".
  if (asNumber(bill.amount) === 0) return ''
  const amount = signedAmount(bill)
  // Tokens get their unit after the amount. Otherwise "$&" puts back the matched sign and the
  // currency follows it, so "+8.50" becomes "+¥8.50".
  return bill.pay_type === 'virtual'
    ? `${amount} ${unitAfter(bill.amount, tokenName())}`
    : amount.replace(/^[+-]/, '$&¥')
}

/**
 * Mall orders show when they were paid, and other bills when they were created.
 */
export const lineTime = (bill: WalletBillLine): string =>
  bill.order_type === BillType.mall ? bill.pay_time : bill.create_time

/** Times come formatted, or as Unix seconds. */
export const billTime = (time: string): string =>
  /^\d+$/.test(time) ? dayjs.unix(Number(time)).format('YYYY-MM-DD HH:mm:ss') : time
