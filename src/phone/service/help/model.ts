import { asRecord, asText, parseJson } from '@/kit/data'
import { number, optionalText, record, text } from '@/kit/fields'

/** The catalogue of usage guides and vehicle manuals. */
export const MANUAL_CATALOGUE = 'APP_CAR_MANUAL'

/** Values of `pressType`; any other one is a page. */
export const VIDEO = 2
export const FILE = 4

export type DocumentRecord = ReturnType<typeof readDocument>
export const readDocument = record({
  id: text,
  title: text,
  newsAbstract: text,
  catalogName: text,
  releaseTime: text,
  pressType: number,
  /** HTML; for a file, JSON with its `filePath`. */
  htmlContent: text,
  htmlCompletePath: text,
  showImg: text,
  videoPath: text,
  newsType: optionalText,
})

/** "" for a document that isn't a file, or doesn't name one. */
export function fileUrlOf({ pressType, htmlContent }: DocumentRecord): string {
  return pressType === FILE ? asText(asRecord(parseJson(htmlContent)).filePath) : ''
}

/** Adds the time to an address, so that no cache serves it. */
export function uncached(address: string, now: number): string {
  return address.replace(/^[^#]*/, (start) => `${start}${start.includes('?') ? '&' : '?'}t=${now}`)
}
