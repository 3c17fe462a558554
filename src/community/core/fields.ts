import { asFlag, asList, asNumber, asRecord, asRecords, asText, type DataRecord, isRecord } from '@/kit/data'

/** How the fields of a record from the back-end are read, by their names. */
export type Fields = Record<string, (value: unknown) => unknown>
export type RecordOf<F extends Fields> = { [Name in keyof F]: ReturnType<F[Name]> }

export const text = (value: unknown): string => asText(value)
export const number = (value: unknown): number => asNumber(value)
/** On with 1 or "1". */
export const flag = asFlag
/** On unless it is 0, also when the back-end doesn't say. */
export const unlessZero = (value: unknown): boolean => value !== 0 && value !== '0' && value !== false
/** On with anything but nothing and 0. */
export const given = (value: unknown): boolean => Boolean(value) && unlessZero(value)
/** A missing or unreadable number is this one. */
export const numberOr =
  (standard: number) =>
  (value: unknown): number =>
    asNumber(value, standard)

export const texts = (value: unknown): string[] => asList(value).map((entry) => asText(entry))

/** Words joined by commas. */
export const words = (value: unknown): string[] =>
  asText(value)
    .split(/\s*,\s*/)
    .filter(Boolean)

/** Reads every field; what is missing is empty or off. */
export function readAll<F extends Fields>(fields: F, value: unknown): RecordOf<F>
export function readAll(fields: Fields, value: unknown): DataRecord {
  const data = asRecord(value)
  return Object.fromEntries(Object.entries(fields).map(([name, read]) => [name, read(data[name])]))
}

/** Reads the fields that are there. */
export function readGiven<F extends Fields>(fields: F, data: DataRecord): Partial<RecordOf<F>>
export function readGiven(fields: Fields, data: DataRecord): DataRecord {
  const present = Object.entries(fields).filter(([name]) => data[name] !== undefined)
  return Object.fromEntries(present.map(([name, read]) => [name, read(data[name])]))
}

/** A record within a record. */
export const record =
  <F extends Fields>(fields: F) =>
  (value: unknown): RecordOf<F> =>
    readAll(fields, value)

/** A list of records, or a record that holds them under names. */
export const records =
  <F extends Fields>(fields: F) =>
  (value: unknown): RecordOf<F>[] =>
    asRecords(isRecord(value) ? Object.values(value) : value).map((entry) => readAll(fields, entry))
