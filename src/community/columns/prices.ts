import { isChinese } from '@/kit/text'
import { MONEY } from '@/community/api/records/column'
import { tokenName } from '@/community/ui/viewer'

/** Stands before an amount: "¥", "岚币" or "tokens ". */
export function priceUnit({ cash_type }: { cash_type: number } = { cash_type: MONEY }): string {
  if (cash_type === MONEY) return '¥'
  return isChinese.value ? tokenName() : `${tokenName()} `
}
