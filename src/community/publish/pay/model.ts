import { clamp } from '@/kit/clamp'
import { asNumber } from '@/kit/data'
import { flag, number, record, text } from '@/kit/fields'
import { t } from '@/kit/text'
import { decimalOf } from '@/kit/views/field'
import { bit } from '@/community/api/arguments'
import type { PaySet } from '@/community/api/records/post'

export const readTipSettings = record({
  contentPay: flag,
  /** What can be read before paying, in percent. */
  contentRate: number,
  filePay: flag,
  picturePay: flag,
  /** A position in `PAYMENTS`. */
  payType: number,
  amount: text,
})
/** What readers have to pay for, and how much. */
export type TipSettings = ReturnType<typeof readTipSettings>

const PAYMENTS = ['rmb', 'score', 'token']

/** In the order of `PAYMENTS`. */
export const unitsOf = (pointUnit: string, tokenUnit: string): string[] => [
  t('editor.pay.yuan'),
  pointUnit,
  tokenUnit,
]

export const isPaid = ({ contentPay, filePay, picturePay }: TipSettings): boolean =>
  contentPay || filePay || picturePay

export const tipSettingsOf = (paySet: PaySet): TipSettings => ({
  contentPay: paySet.content_pay,
  contentRate: paySet.content_rate,
  filePay: paySet.file_pay,
  picturePay: paySet.picture_pay,
  payType: paySet.pay_type,
  amount: asNumber(paySet.pay_amount) ? String(asNumber(paySet.pay_amount)) : '',
})

export const paySetOf = (tipSet: TipSettings) => ({
  content_pay: bit(tipSet.contentPay),
  content_rate: tipSet.contentRate,
  file_pay: bit(tipSet.filePay),
  picture_pay: bit(tipSet.picturePay),
  pay_type: tipSet.payType,
  pay_amount: tipSet.amount,
})

/** The pay types in the site's order. iOS allows no money for digital content. */
export const getPayments = (listed: string[], isIos: boolean): number[] =>
  listed
    .filter((key) => PAYMENTS.includes(key) && !(isIos && key === 'rmb'))
    .map((key) => PAYMENTS.indexOf(key))

const MIN_AMOUNT = 1
const MAX_TYPED_AMOUNT = 9999
const MAX_AMOUNT = 99_999

/** From 1 to 9999, with at most two decimals. */
export function fitAmount(typed: string): string {
  const [figure] = /^\d+(\.\d{1,2})?/.exec(decimalOf(typed)) ?? []
  return String(clamp(Number(figure ?? 0), MIN_AMOUNT, MAX_TYPED_AMOUNT))
}

export const fitTrial = (typed: string): number => clamp(Math.trunc(Number(typed)) || 0, 1, 100)

/** Why a price can't be set, if so. */
export function objectionTo(tipSet: TipSettings, payments: number[]): string | undefined {
  const { payType, amount } = tipSet
  if (!isPaid(tipSet)) return t('editor.pay.choosePayFor')
  if (!payments.includes(payType)) return t('editor.pay.choosePayment')
  if (!amount) return t('editor.pay.enterAmount')
  const isInRange = Number(amount) >= MIN_AMOUNT && Number(amount) <= MAX_AMOUNT
  return isInRange ? undefined : t('editor.pay.outOfRange', { min: MIN_AMOUNT, max: MAX_AMOUNT })
}
