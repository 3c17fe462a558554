import { asNumber, asRecord, asText, type DataRecord } from '@/kit/data'
import { flag, record } from '@/kit/fields'
import { t } from '@/kit/text'
import type { ActivityApplyField, EnrollForm } from '@/community/api/events'
import { type CashierOrder, PayChannelScope, PayReturnRoute } from '@/community/cashier'

/** By the fields' keys. Ticked options are joined by commas. */
type FormData = Record<string, string>

/** What a member has filled in so far. */
export const readDraft = record({ answers: asRecord, isDeduction: flag })

/** What a draft leaves open starts with the options that the organiser has ticked. */
export function answersIn(given: DataRecord, fields: ActivityApplyField[]): FormData {
  const ticked = ({ list }: ActivityApplyField) =>
    list.filter(({ checked }) => checked).map(({ name }) => name)
  return Object.fromEntries(
    fields.map((entry) => [entry.field, asText(given[entry.field] ?? ticked(entry).join(','))]),
  )
}

/** The options that are ticked. A name may have a comma of its own, so the longest are looked for first. */
export function tickedIn(answer: string, { list }: ActivityApplyField): string[] {
  const names = list.map(({ name }) => name).filter(Boolean)
  let rest = `,${answer},`
  const found = names
    .toSorted((one, other) => other.length - one.length)
    .filter((name) => {
      const before = rest
      rest = rest.replace(`,${name},`, ',')
      return rest !== before
    })
  return names.filter((name) => found.includes(name))
}

const FORMATS: Partial<Record<string, RegExp>> = {
  mobile: /^1\d{10}$/,
  email: /^[^\s@]+@[^\s@]+\.[^\s@]+$/,
  number: /^\d+$/,
  floatnumber: /^\d+(\.\d{1,2})?$/,
}

/** What keeps the form from being sent, for its first faulty answer. */
export function formFault(fields: ActivityApplyField[], formData: FormData): string | undefined {
  for (const { field, name, form_type, is_required } of fields) {
    const answer = formData[field]?.trim()
    if (!answer && is_required) return t('signUp.missing', { name })
    if (answer && FORMATS[form_type]?.test(answer) === false) return t('signUp.malformed', { name })
  }
  return undefined
}

/** What the page shows as the fee. */
export function feeOf({ event, deduction }: EnrollForm, isDeduction: boolean) {
  // A free activity may keep the prices that it once had.
  if (event.price_type === 0) return { payPrice: 0, payPoints: 0 }
  const [plan] = event.price_project.item
  const deducted = isDeduction ? deduction.can_money : 0
  const points = plan?.is_jifen ? plan.jifen_num : isDeduction ? deduction.can_integral : 0
  // In floating point, 19.9 less 0.8 isn't 19.1.
  const rest = plan?.is_cash ? (asNumber(plan.amount) - deducted).toFixed(2) : 0
  return { payPrice: Number(rest), payPoints: points }
}

export function cashierOrderOf(
  { event, deduction }: EnrollForm,
  { orderId, money }: { orderId: string; money: string },
  isDeduction: boolean,
): CashierOrder {
  const [plan] = event.price_project.item
  return {
    orderId,
    type: 'event',
    isType: PayChannelScope.noToken,
    toPage: PayReturnRoute.activity,
    id: event.id,
    storeName: event.title,
    totalPrice: money,
    isCash: Number(plan?.is_cash ?? false),
    cashType: plan?.cash_type,
    ...(isDeduction && { canIntegral: deduction.can_integral, scoreName: deduction.score_name }),
    ...(plan?.is_jifen && { pointsNum: plan.jifen_num, pointsName: plan.jifen_name }),
  }
}
