/** The steps that bring an order forward. */
const STEPS = ['team', 'seeCode', 'receive', 'review']

/** How the button of an order's action looks. Paying stands out most. */
export function orderButtonLook(action: string): 'accent' | 'main' | 'line' {
  if (action === 'pay') return 'accent'
  return STEPS.includes(action) ? 'main' : 'line'
}
