import { isRecord } from '@/kit/data'

/**
 * Whether the value is a finite number or a numeric string.
 * @public
 */
export function isNumber(value: unknown): boolean {
  if (typeof value === 'number') return Number.isFinite(value)
  return typeof value === 'string' && value.trim() !== '' && Number.isFinite(Number(value))
}

export function isEmptyObject(value: unknown): boolean {
  return !isRecord(value) || Object.keys(value).length === 0
}

const KINDS = [/[a-z]/i, /[0-9]/, /[~!@#$%^&*?,.]/]

/** "verifyNumABCTesu", the password rule: 8 to 16 letters, digits and special characters, of two kinds at least. */
export function formRules(rule: string, value: string): boolean {
  if (rule !== 'verifyNumABCTesu') return true
  return /^[a-z0-9~!@#$%^&*?,.]{8,16}$/i.test(value) && KINDS.filter((kind) => kind.test(value)).length >= 2
}
