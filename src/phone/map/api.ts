/*
 * Searches places by keyword through the map provider's web service and reads each raw tip into an
 * `InputTip`.
 */
import { asRecords } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { settings } from '@/phone/core/settings'

const readInputTip = record({
  id: text,
  name: text,
  district: text,
  address: text,
  /** "120.17,30.25", or "" for a tip without a point. */
  location: text,
})
/**
 * Derived from the reader, so a field added there appears here too.
 */
export type InputTip = ReturnType<typeof readInputTip>

export async function searchPlaces(keywords: string): Promise<InputTip[]> {
  const { tips } = await requestQuietly('GET', BaseUrl.amapDatasearch, {
    key: settings.amapApiKey,
    keywords,
    datatype: 'poi',
  })
  return asRecords(tips).map(readInputTip)
}
