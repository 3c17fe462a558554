import { asList, asNumber, asRecord, asText, isRecord, parseJson } from '@/kit/data'
import { type Fields, number, readAll, type RecordOf, text } from '@/kit/fields'

// Field readers that only the community's records need.

/** "" when there is none, which the back-end sends as 0. */
export function id(value: unknown): string {
  const sent = asText(value)
  return sent === '0' ? '' : sent
}

/** An amount in yuan that a page always shows. */
export const yuan = (value: unknown): string => asText(value) || '0.00'

/** For words, such as hot searches, that come as texts or as records with a title. */
export const titleText = (value: unknown): string => asText(isRecord(value) ? value.title : value)

const STEPS: Record<string, number> = { K: 1e3, W: 1e4, B: 1e8 }

/** Large counts may come shortened: "1.2W". */
export function count(value: unknown): number {
  const [, figure, step = ''] = /^([\d.]+)([KWB])$/i.exec(asText(value)) ?? []
  return figure ? Math.round(Number(figure) * (STEPS[step.toUpperCase()] ?? 1)) : asNumber(value)
}

const pictureFields = {
  image: text,
  width: number,
  height: number,
  /** "GIF" for an animated picture. */
  format: text,
}
export type PostImage = RecordOf<typeof pictureFields>

/** Pictures as records or as plain addresses; "" for none. */
export function pictures(value: unknown): PostImage[] {
  return asList(value)
    .map((entry) => readAll(pictureFields, typeof entry === 'string' ? { image: entry } : entry))
    .filter(({ image }) => image)
}

/** Addresses as a list, as the JSON of one, or as records that hold them. */
export function addresses(value: unknown): string[] {
  return pictures(typeof value === 'string' ? parseJson(value) : value).map(({ image }) => image)
}

/** Reads a list of one-element lists, the form in which a post's goods and columns come. Their id may be in `pid`. */
export const firstOfEach =
  <F extends Fields>(fields: F) =>
  (value: unknown): RecordOf<F>[] =>
    asList(value)
      .map((entry) => asRecord(Array.isArray(entry) ? entry[0] : entry))
      .filter((entry) => Object.keys(entry).length > 0)
      .map((entry) => readAll(fields, { ...entry, id: entry.id || entry.pid }))

export interface Owned {
  /** The author's account was deleted; lists leave the row out. */
  isOrphan?: boolean
}

export const owned =
  <T extends object>(read: (value: unknown) => T) =>
  (value: unknown): T & Owned => ({ ...read(value), isOrphan: asRecord(asRecord(value).user).uid === null })
