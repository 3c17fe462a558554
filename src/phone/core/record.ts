import { asFlag, asNumber, asRecord, type DataRecord } from '@/kit/data'

type Readers = Record<string, (value: unknown) => unknown>
type RecordOf<Fields extends Readers> = { [Name in keyof Fields]?: NonNullable<ReturnType<Fields[Name]>> }

export const text = (value: unknown) => (typeof value === 'object' ? undefined : String(value))
export const flag = asFlag
export function number(value: unknown): number | undefined {
  const read = asNumber(value, NaN)
  return Number.isNaN(read) ? undefined : read
}

/**
 * Makes the function that turns outside data into a record: known fields in their kind, fields without a
 * usable value absent, unknown ones as they came.
 */
export function recordReader<Fields extends Readers>(fields: Fields): (data: unknown) => RecordOf<Fields>
export function recordReader(fields: Readers): (data: unknown) => DataRecord {
  return (data) => {
    const record = { ...asRecord(data) }
    for (const [name, read] of Object.entries(fields)) {
      const value = record[name] ?? undefined
      const usable = value === undefined ? undefined : (read(value) ?? undefined)
      if (usable === undefined) delete record[name]
      else record[name] = usable
    }
    return record
  }
}
