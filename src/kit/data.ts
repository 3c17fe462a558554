/** Narrows unknown data to typed values. For whole records, see `fields`. */

export type DataRecord = Record<string, unknown>

export function isRecord(value: unknown): value is DataRecord {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

export function asRecord(value: unknown): DataRecord {
  return isRecord(value) ? value : {}
}

export function asList(value: unknown): unknown[] {
  return Array.isArray(value) ? value : []
}

/** A list of records; entries of another kind are left out. */
export function asRecords(value: unknown): DataRecord[] {
  return asList(value).filter(isRecord)
}

export function asText(value: unknown, fallback = ''): string {
  if (typeof value === 'string') return value
  return typeof value === 'number' || typeof value === 'boolean' ? String(value) : fallback
}

/** Thousands may be separated, as in "1,250.50". */
export function asNumber(value: unknown, fallback = 0): number {
  const isText = typeof value === 'string' && value.trim() !== ''
  const number = isText ? Number(value.replace(/,(?=\d{3}(?!\d))/g, '')) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : fallback
}

/** Back-ends send flags as 1, "1", true or "true". */
export function asFlag(value: unknown): boolean {
  return value === true || value === 1 || value === '1' || value === 'true'
}

/** Returns undefined for invalid JSON. */
export function parseJson(text: string): unknown {
  // Most often nothing is stored yet, and an exception would cost a start several milliseconds.
  if (!text) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
