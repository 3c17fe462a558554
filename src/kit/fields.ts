/** Field readers: they turn a response into a typed record, as in `record({ id: text, likes: number })`. */
import { asFlag, asList, asNumber, asRecord, asRecords, asText, type DataRecord, isRecord } from './data'

/** A reader for each field, by its name. */
export type Fields = Record<string, (value: unknown) => unknown>
export type RecordOf<F extends Fields> = { [Name in keyof F]: ReturnType<F[Name]> }
export type PartialRecordOf<F extends Fields> = { [Name in keyof F]?: NonNullable<ReturnType<F[Name]>> }

/** "" when missing. */
export const text = (value: unknown): string => asText(value)
/** 0 when missing. Use `optionalNumber` where unknown must not show as zero. */
export const number = (value: unknown): number => asNumber(value)
/** True for 1, "1", true and "true". */
export const flag = asFlag
/** A flag that defaults to true. */
export const unlessZero = (value: unknown): boolean => value !== 0 && value !== '0' && value !== false
/** True for any value that is neither empty nor 0. */
export const given = (value: unknown): boolean => Boolean(value) && unlessZero(value)
export const numberOr =
  (fallback: number) =>
  (value: unknown): number =>
    asNumber(value, fallback)

/** Undefined when missing or no text. */
export const optionalText = (value: unknown): string | undefined =>
  value === '' ? value : asText(value) || undefined

/** Undefined when missing or no number. */
export function optionalNumber(value: unknown): number | undefined {
  const read = asNumber(value, NaN)
  return Number.isNaN(read) ? undefined : read
}

export const texts = (value: unknown): string[] => asList(value).map((entry) => asText(entry))

/** Words joined by commas. */
export const words = (value: unknown): string[] =>
  asText(value)
    .split(/\s*,\s*/)
    .filter(Boolean)

/** Reads every field; a missing one gets the default of its reader. */
export function readAll<F extends Fields>(fields: F, value: unknown): RecordOf<F>
export function readAll(fields: Fields, value: unknown): DataRecord {
  const data = asRecord(value)
  const read: DataRecord = {}
  // A plain loop, since this runs for every row of every list.
  for (const name in fields) read[name] = fields[name]?.(data[name])
  return read
}

/** Reads only the fields that are present. */
export function readGiven<F extends Fields>(fields: F, data: DataRecord): Partial<RecordOf<F>>
export function readGiven(fields: Fields, data: DataRecord): DataRecord {
  const present = Object.entries(fields).filter(([name]) => data[name] !== undefined)
  return Object.fromEntries(present.map(([name, read]) => [name, read(data[name])]))
}

/** The reader of a record with these fields and no others. */
export const record =
  <F extends Fields>(fields: F) =>
  (value: unknown): RecordOf<F> =>
    readAll(fields, value)

/** The reader of a list of records, which may also come as an object with the records as its values. */
export const records =
  <F extends Fields>(fields: F) =>
  (value: unknown): RecordOf<F>[] =>
    asRecords(isRecord(value) ? Object.values(value) : value).map((entry) => readAll(fields, entry))

/**
 * The reader of a record whose fields may all be unknown, such as a vehicle's live data. A field that is null or that
 * its reader can't read is absent; fields without a reader are kept as they came.
 */
export function partialRecord<F extends Fields>(fields: F): (value: unknown) => PartialRecordOf<F>
export function partialRecord(fields: Fields): (value: unknown) => DataRecord {
  return (value) => {
    const data = { ...asRecord(value) }
    for (const [name, read] of Object.entries(fields)) {
      const field = data[name] === undefined || data[name] === null ? undefined : read(data[name])
      if (field === undefined || field === null) delete data[name]
      else data[name] = field
    }
    return data
  }
}
