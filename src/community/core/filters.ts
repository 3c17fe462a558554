import dayjs from 'dayjs'

/** Money without idle zeros: 12.50 shows as 12.5. Nothing and the number 0 show nothing. */
export function price(value?: number | string | null | false): string {
  const amount = value ? parseFloat(String(value)) : NaN
  return Number.isNaN(amount) ? '' : String(Number(amount.toFixed(2)))
}

/** Both take milliseconds. */
export const dateFormat = (time: number): string => dayjs(time).format('YYYY-MM-DD HH:mm:ss')
export const mindate = (time: number): string => dayjs(time).format('HH:mm:ss')
