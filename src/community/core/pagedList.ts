import { watch } from 'vue'
import { asNumber } from '@/kit/data'
import { type LoadStatus, type PagedList, type PageOfRows, usePagedList } from '@/kit/lists'
import { afterRefusal, type LoadedRecord, type LoadOptions } from '@/kit/state'

export interface PageQuery {
  page: number
  /** The page size. */
  row: number
}

/** Members have a `uid` in place of an `id`. */
type Row = ({ id: number | string } | { uid: number | string }) & {
  user?: { uid?: unknown }
  isOrphan?: boolean
}

type RowsResponse<Entry> = Entry[] | { rows: Entry[]; total?: number; has_more?: boolean }

interface RowsOptions<Entry> {
  size?: number
  firstSize?: number
  /** Rows that fail it don't show, but still count towards their page. */
  filter?: (row: Entry) => boolean
}

/** Stops a back-end that repeats one page for ever. */
const MAX_SKIPPED_PAGES = 10

/**
 * A paged list of the back-end's: `useRows((page, options) => getForumPostList({ ...page, fid }, options))`.
 * A row that has moved to a later page in the meantime shows only once.
 */
export function useRows<Entry extends Row>(
  load: (page: PageQuery, options: LoadOptions) => Promise<RowsResponse<Entry>>,
  { size = 10, firstSize = size, filter = () => true }: RowsOptions<Entry> = {},
): PagedList<Entry> {
  /** The back-end counts pages by their size, so the second request starts with the page where the first ended. */
  function queryFor(page: number): PageQuery {
    return page === 1
      ? { page, row: firstSize }
      : { page: Math.floor(firstSize / size) + page - 1, row: size }
  }

  async function loadNewRows(
    page: number,
    options: LoadOptions,
    known: () => Entry[],
    skipped = 0,
  ): Promise<PageOfRows<Entry>> {
    const query = queryFor(page + skipped)
    const { rows: loaded, hasNextPage } = readPage(await load(query, options), query)
    const before = known()
    const rows = unique([...before, ...loaded]).filter((row) => !before.includes(row) && filter(row))
    const isSkipped = !rows.length && hasNextPage && skipped < MAX_SKIPPED_PAGES
    return isSkipped ? loadNewRows(page, options, known, skipped + 1) : { rows, hasNextPage }
  }

  return usePagedList<Entry>((page, _, options, known) => loadNewRows(page, options, known), {
    size,
    // Rows without a numeric id all stay.
    keyOf: (row) => keyOf(row) || row,
  })
}

function readPage<Entry>(response: RowsResponse<Entry>, { page, row }: PageQuery): PageOfRows<Entry> {
  const { rows, total, has_more } = Array.isArray(response) ? { rows: response } : response
  const hasMore = has_more ?? (total === undefined ? rows.length >= row : page * row < total)
  return { rows, hasNextPage: hasMore && rows.length > 0 }
}

/** The list whose rows are changed. */
export interface RowSource {
  status?: LoadStatus
}

/**
 * For what happens to a list's rows, such as a like. The returned function makes a change at once, and once more in rows
 * that were on their way and may not know of it.
 */
export function useRowChanges(status: () => LoadStatus | undefined): (change: () => void) => void {
  let missed: (() => void)[] = []

  function catchUp(): void {
    if (status() === 'loading') return
    const changes = missed
    missed = []
    for (const change of changes) change()
  }

  watch(status, catchUp, { flush: 'sync' })

  return (change) => {
    change()
    if (status() === 'loading') missed.push(change)
  }
}

/** How a record is doing, for `useRowChanges`. */
export const statusOf = ({ isLoading }: Pick<LoadedRecord<unknown>, 'isLoading'>): LoadStatus | undefined =>
  isLoading ? 'loading' : undefined

/**
 * `afterRefusal` for a tap on a row. Its lists load anew only once the tap has been taken back, which would otherwise be
 * repeated in their new rows.
 */
export const afterRefusedTap = (reload: () => unknown) => afterRefusal(() => setTimeout(reload))

/** Drops repeated rows and those of deleted users. Rows without a numeric id all stay. */
export function unique<Entry extends Row>(rows: Entry[]): Entry[] {
  const seen = new Set<number>()
  return rows.filter((row) => {
    const key = keyOf(row)
    const isRepeated = seen.has(key)
    if (!Number.isNaN(key)) seen.add(key)
    return !isRepeated && !row.isOrphan && row.user?.uid !== null
  })
}

function keyOf(row: Row): number {
  return asNumber('id' in row ? row.id : row.uid, NaN)
}
