import type { PageQuery } from '@/community/core/pagedList'

export type { PageQuery }
/** An id is sent as it came, from a record or from a page's query. */
export type Id = number | string
export type Switch = 0 | 1

export const bit = (isOn: unknown): Switch => (isOn ? 1 : 0)

/** Picks the named fields. A missing one takes its default, if there is one. */
export function only<T extends object>(
  record: T,
  names: readonly (keyof T)[],
  defaults: Partial<T>,
): Partial<T> {
  const sent: Partial<T> = {}
  for (const name of names) sent[name] = record[name] ?? defaults[name]
  return sent
}
