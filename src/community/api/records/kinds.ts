import { asList, asNumber, asRecord, asText, parseJson } from '@/kit/data'
import { type Fields, number, readAll, type RecordOf, text } from '@/kit/fields'

// Kinds of fields that only the records of the community have.

/** "" when there is none; the back-end sends 0 then. */
export function id(value: unknown): string {
  const sent = asText(value)
  return sent === '0' ? '' : sent
}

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
  /** "GIF" when it moves. */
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

/** Lists of one record each, as goods and columns come with a post. */
export const firstOfEach =
  <F extends Fields>(fields: F) =>
  (value: unknown): RecordOf<F>[] =>
    asList(value)
      .map((entry) => (Array.isArray(entry) ? asList(entry)[0] : entry))
      .filter((entry) => Object.keys(asRecord(entry)).length > 0)
      .map((entry) => readAll(fields, entry))

export interface Owned {
  /** Its member's account is gone: lists leave it out. */
  isOrphan?: boolean
}

export const owned =
  <T extends object>(read: (value: unknown) => T) =>
  (value: unknown): T & Owned => ({ ...read(value), isOrphan: asRecord(asRecord(value).user).uid === null })
