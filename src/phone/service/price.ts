import { filterEmpty } from '@/phone/core/filters'

/** An amount in yuan with grouped thousands, such as "1,999.00"; "--" when it is unknown. */
export function formatPrice(yuan: number | undefined, decimals = 0): string {
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals }
  return filterEmpty(yuan?.toLocaleString('en-US', digits))
}
