import { asNumber, type DataRecord } from '@/kit/data'

/** One page of a list, in the telematics back-end's form. A missing size, or 0, returns all rows. */
export function page<T>(rows: T[], { pageNum, pageSize }: DataRecord) {
  const size = asNumber(pageSize) || rows.length || 1
  const start = (Math.max(1, asNumber(pageNum, 1)) - 1) * size
  const list = rows.slice(start, start + size)
  return { list, total: rows.length, hasNextPage: start + size < rows.length }
}

/** One page of a list, in the community back-end's form. The size is `row` or `limit`, by default 10. */
export function rowsOfPage<T>(rows: T[], { page, row, limit }: DataRecord): T[] {
  const size = asNumber(row) || asNumber(limit) || 10
  const start = (Math.max(1, asNumber(page, 1)) - 1) * size
  return rows.slice(start, start + size)
}
