import { filterEmpty } from '@/phone/core/filters'

/** An amount in yuan with grouped thousands: "1,999", or "1,999.50" if it isn't whole; "--" when it is unknown. */
export function formatPrice(yuan: number | undefined, decimals = Number.isInteger(yuan) ? 0 : 2): string {
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals }
  return filterEmpty(yuan?.toLocaleString('en-US', digits))
}
