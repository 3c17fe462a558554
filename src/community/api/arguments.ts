import type { PageQuery } from '@/community/core/pagedList'

export type { PageQuery }
/** Ids go out as they came: from records, or from a page's address. */
export type Id = number | string
export type Switch = 0 | 1

/** These fields of a record and no others; one that is missing takes its standard value or stays away. */
export function only<T extends object>(
  record: T,
  names: readonly (keyof T)[],
  standard: Partial<T>,
): Partial<T> {
  const sent: Partial<T> = {}
  for (const name of names) sent[name] = record[name] ?? standard[name]
  return sent
}
