/*
 * Works out from a cart line's stock, limit and price whether it can be bought, how many of it,
 * and what the lines cost together.
 */
import { asNumber } from '@/kit/data'
import type { CartItem } from '@/community/api/records/order'

export const isSoldOut = ({ trueStock }: CartItem): boolean => trueStock <= 0

/**
 * A limit of zero or less means that there is none, so the stock alone bounds the count.
 */
export const maxCount = ({ trueStock, cart_limit }: CartItem): number =>
  Math.min(trueStock, cart_limit > 0 ? cart_limit : Infinity)

/** In yuan with two decimals; added up in cents. */
export function totalOf(lines: CartItem[]): string {
  // Each price is rounded to whole cents before it is multiplied: 3 × 19.90 and 3 × 0.10 give 5970
  // + 30 = 6000, shown as '60.00'.
  const cents = lines.reduce(
    (sum, line) => sum + Math.round(asNumber(line.truePrice) * 100) * line.cart_num,
    0,
  )
  return (cents / 100).toFixed(2)
}
