import { computed, type Ref, ref, shallowRef } from 'vue'
import { failureText } from '@/kit/failure'
import { onLogin } from '@/kit/login'
import { onReconnect } from '@/kit/network/status'
import { type LoadOptions, type Remedy, remedyFor, showLoadFailure, useLatest } from '@/kit/state'

/** A page of rows, with what the back-end says about the rest. */
export interface PageOfRows<Row> {
  rows: Row[]
  /** The number of rows on all pages together. */
  total?: number
  hasNextPage?: boolean
}

/** Requests one page, counted from 1. `known` returns the rows of the pages before it. */
export type LoadPage<Row> = (
  page: number,
  size: number,
  options: LoadOptions,
  known: () => Row[],
) => Promise<Row[] | PageOfRows<Row>>

/** "more": further rows can be loaded. "end": all rows are there. "empty": the back-end has none. */
export type LoadStatus = 'more' | 'loading' | 'end' | 'empty'

/**
 * Replace the footer's default texts; an empty one shows nothing. A list of a single page tells its end only if `end` is
 * given.
 */
export type FooterTexts = Partial<Record<LoadStatus, string>>

export interface PagedListOptions<Row> {
  size?: number
  /** Tells rows apart. Only a list that has it notices when later rows move up because others have left. */
  keyOf?: (row: Row) => unknown
}

export interface PagedList<Row> {
  /** A page may change them, row by row or as a whole. */
  rows: Row[]
  /** The last page that loaded; 0 before the first. */
  readonly page: number
  readonly status: LoadStatus
  /** The first page is loading again while the old rows still show. */
  readonly isRefreshing: boolean
  /** That is an `update`, of which the reader needn't see anything. */
  readonly isUpdating: boolean
  /** The message if the next rows failed to load, otherwise undefined. */
  readonly failure: string | undefined
  /** What to offer for that failure in place of a retry. */
  readonly remedy?: Remedy
  /** Loads the first page while the old rows stay. Never rejects: resolves with whether new rows came. */
  reload(): Promise<boolean>
  /** `reload` past the cache, for a pull-down. The pages that follow bypass it, too. */
  refresh(): Promise<boolean>
  /** Loads all pages again that are there. A reader who comes back to the page keeps the place in the list. */
  update(): Promise<boolean>
  /** Loads only the first page, whose rows take the first places. The others stay below, however many pages they fill. */
  renewTop(): Promise<boolean>
  /** `reload` without the old rows, which belong to another tab, filter or search. */
  restart(): Promise<boolean>
  /** Loads the next page; after a failure, the same page again. */
  loadMore(): Promise<void>
  /** Tells that a row which still shows has left the back-end's list. Rows that are taken away here need no telling. */
  noteGone(): void
}

/**
 * A list that loads page by page. The latest request wins, and a failed one is repeated when the network returns or
 * a guest logs in. A short page is the last one, unless the back-end says otherwise.
 */
export function usePagedList<Row>(
  load: LoadPage<Row>,
  { size = 20, keyOf }: PagedListOptions<Row> = {},
): PagedList<Row> {
  const rows: Ref<Row[]> = ref([])
  const page = ref(0)
  const loadingPage = ref<number>()
  const failure = ref<string>()
  const remedy = shallowRef<Remedy>()
  const isAtEnd = ref(false)
  const latest = useLatest()
  /** Repeats the failed request. */
  let retry: (() => Promise<boolean>) | undefined
  let fresh = false
  const isUpdate = ref(false)
  /** How many rows have left since the last response. As many have moved up onto pages that are already there. */
  let gone = 0

  const status = computed<LoadStatus>(() => {
    if (loadingPage.value) return 'loading'
    if (!isAtEnd.value) return 'more'
    return rows.value.length ? 'end' : 'empty'
  })

  /**
   * Requests the pages from `first` to `last`. If all of them were there, they replace the rows at once. Otherwise the
   * rows stay, and what is new follows them.
   */
  async function request(last: number, first = last, kind?: 'update' | 'top'): Promise<boolean> {
    const isLatest = latest.start()
    isUpdate.value = kind !== undefined
    const isReload = last <= Math.max(page.value, 1)
    const goneBefore = gone
    loadingPage.value = isReload ? 1 : last
    failure.value = remedy.value = retry = undefined
    try {
      let loaded: Row[] = []
      const known = () => (isReload ? loaded : [...rows.value, ...loaded])
      for (let number = first; ; number++) {
        const response = await load(number, size, { fresh }, known)
        if (!isLatest()) return false
        const next = Array.isArray(response) ? { rows: response } : response
        if (kind === 'top') return putOnTop(next)
        loaded = [...loaded, ...unknownRows(next.rows, known())]
        const isEnd = isLastPage(next, known().length)
        if (number < last && !isEnd) continue
        rows.value = known()
        page.value = number
        isAtEnd.value = isEnd
        // A row that left meanwhile may have moved this page, too, so the next request starts a page earlier.
        gone = gone > goneBefore ? gone - goneBefore + size : 0
        return true
      }
    } catch (reason) {
      if (isLatest()) fail(reason, isReload ? () => request(last, first, kind) : loadNext, isReload)
      return false
    } finally {
      if (isLatest()) loadingPage.value = undefined
    }
  }

  function putOnTop(top: PageOfRows<Row>): boolean {
    const all = [...top.rows, ...unknownRows(rows.value, top.rows)]
    const isEnd = isLastPage(top, all.length)
    // The last page had room left, so what is missing may stand there.
    const isExtended = isAtEnd.value && !isEnd
    rows.value = all
    page.value = Math.max(1, isExtended ? page.value - 1 : page.value)
    isAtEnd.value = isEnd
    return true
  }

  function isLastPage({ rows: loaded, total, hasNextPage }: PageOfRows<Row>, count: number): boolean {
    const isLast = total === undefined ? loaded.length < size : count >= total
    return !loaded.length || (hasNextPage === undefined ? isLast : !hasNextPage)
  }

  function unknownRows(loaded: Row[], known: Row[]): Row[] {
    if (!keyOf) return loaded
    const keys = new Set(known.map(keyOf))
    return loaded.filter((row) => !keys.has(keyOf(row)))
  }

  /** Rows that have moved up onto the last pages would be missed, so these are requested again. */
  function loadNext(): Promise<boolean> {
    const next = page.value + 1
    const repeated = keyOf ? Math.ceil(gone / size) : 0
    return request(next, Math.max(1, next - repeated))
  }

  function fail(reason: unknown, repeat: () => Promise<boolean>, isReload: boolean): void {
    retry = repeat
    if (isReload && rows.value.length) {
      showLoadFailure(reason)
      // The old rows stay usable, so the failure doesn't take the footer's place. But it does below rows that a page kept
      // from an earlier visit: their end would go on asking for the first page.
      if (page.value) return
    } else if (isReload) clear()
    failure.value = failureText(reason)
    remedy.value = remedyFor(reason)
  }

  function clear(): void {
    rows.value = []
    page.value = 0
    isAtEnd.value = false
  }

  function loadFirstPage(bypassesCache: boolean): Promise<boolean> {
    fresh = bypassesCache
    return request(1)
  }

  onReconnect(() => void retry?.())
  onLogin(() => void retry?.())

  return {
    get rows() {
      return rows.value
    },
    set rows(next) {
      gone += Math.max(0, rows.value.length - next.length)
      rows.value = next
    },
    get page() {
      return page.value
    },
    get status() {
      return status.value
    },
    get isRefreshing() {
      return loadingPage.value === 1 && rows.value.length > 0
    },
    get isUpdating() {
      return isUpdate.value && loadingPage.value === 1
    },
    get failure() {
      return failure.value
    },
    get remedy() {
      return remedy.value
    },
    reload: () => loadFirstPage(false),
    refresh: () => loadFirstPage(true),
    update: () => request(Math.max(page.value, 1), 1, 'update'),
    renewTop: () => (page.value ? request(1, 1, 'top') : loadFirstPage(false)),
    restart() {
      clear()
      return loadFirstPage(false)
    },
    async loadMore() {
      if (status.value === 'more') await loadNext()
    },
    noteGone: () => void gone++,
  }
}
