import { presentTime } from './presentTime'

const ZONE = 'GMT+0800'
const ZONE_OFFSET_MINUTES = 480

/**
 * A time as the back-ends write it, in ms. It is Chinese wherever the phone is, unless it names its zone. A date alone
 * is its midnight, and what isn't a time gives NaN.
 */
export const readServiceTime = (text: string): number =>
  new Date(
    text.replace(/^(\d+)[-/](\d+)[-/](\d+)(?:[ T]([\d:]+)(?:\.\d+)?)?$/, `$1/$2/$3 $4 ${ZONE}`),
  ).getTime()

/** A date whose local day and time of day are those that a clock in China shows. */
export function serviceClock(time = presentTime()): Date {
  return new Date(time + (new Date(time).getTimezoneOffset() + ZONE_OFFSET_MINUTES) * 60_000)
}
