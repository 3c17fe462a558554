import { type PagedList, type PageOfRows, usePagedList } from '@/kit/lists'

const ROWS = 10

export interface PageQuery {
  page: number
  row: number
}

interface Row {
  id: number | string
  user?: { uid?: unknown }
  isOrphan?: boolean
}

/**
 * A list of the back-end's, ten rows a page: `useRows((page) => getForumPostList({ ...page, fid }))`.
 * What has moved to a later page since the last one came shows once.
 */
export function useRows<Entry extends Row>(
  load: (page: PageQuery) => Promise<Entry[] | { rows: Entry[]; total: number }>,
): PagedList<Entry> {
  async function loadNew(page: number): Promise<PageOfRows<Entry>> {
    const answer = await load({ page, row: ROWS })
    const came = Array.isArray(answer) ? answer : answer.rows
    const isFull = Array.isArray(answer) ? came.length >= ROWS : page * ROWS < answer.total
    const hasNextPage = isFull && came.length > 0

    const known = page === 1 ? [] : list.rows
    const rows = unique([...known, ...came]).slice(known.length)
    return rows.length || !hasNextPage ? { rows, hasNextPage } : loadNew(page + 1)
  }
  const list = usePagedList(loadNew, { size: ROWS })
  return list
}

/** A new page may repeat rows that have moved since the last one. Rows of deleted users go. */
export function unique<Entry extends Row>(rows: Entry[]): Entry[] {
  const seen = new Set<number>()
  return rows.filter(({ id, user, isOrphan }) => {
    const isRepeated = seen.has(Number(id))
    if (!Number.isNaN(Number(id))) seen.add(Number(id))
    return !isRepeated && !isOrphan && user?.uid !== null
  })
}
