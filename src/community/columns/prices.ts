/*
 * Writes amounts in money or in the community's token, with the sign or name where the language
 * wants it.
 */
import { isChinese } from '@/kit/text'
import { MONEY } from '@/community/api/records/column'
import { price } from '@/community/core/format'
import { tokenName } from '@/community/ui/viewer'

type Priced = { cash_type: number }

/** What stands before an amount and after it: "¥12", "岚币12" or "12 tokens". */
export function priceUnit({ cash_type }: Priced = { cash_type: MONEY }): { sign: string; unit: string } {
  // Money looks the same in both languages, so this comes before the question of language.
  if (cash_type === MONEY) return { sign: '¥', unit: '' }
  return isChinese.value ? { sign: tokenName(), unit: '' } : { sign: '', unit: ` ${tokenName()}` }
}

/**
 * Without `goods` the amount counts as money, and an empty result of `price` is shown as 0, as in
 * "¥0".
 */
export function priceText(amount: string | number, goods?: Priced): string {
  const { sign, unit } = priceUnit(goods)
  return `${sign}${price(amount) || 0}${unit}`
}
