import { computed, type Ref, ref, shallowRef } from 'vue'
import { failureText } from '@/kit/failure'
import { onReconnect } from '@/kit/network/status'
import { type LoadOptions, type Remedy, remedyFor, showFailure, useLatest } from '@/kit/state'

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

/** Replace the footer's default texts; an empty one shows nothing. */
export type FooterTexts = Partial<Record<LoadStatus, string>>

export interface PagedList<Row> {
  /** A page may change them, row by row or as a whole. */
  rows: Row[]
  /** The last page that loaded; 0 before the first. */
  readonly page: number
  readonly status: LoadStatus
  /** The first page is loading again while the old rows still show. */
  readonly isRefreshing: boolean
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
  /** `reload` without the old rows, which belong to another tab, filter or search. */
  restart(): Promise<boolean>
  /** Loads the next page; after a failure, the same page again. */
  loadMore(): Promise<void>
}

/**
 * A list that loads page by page. The latest request wins, and a failed one is repeated when the network returns.
 * A short page is the last one, unless the back-end says otherwise.
 */
export function usePagedList<Row>(load: LoadPage<Row>, { size = 20 } = {}): PagedList<Row> {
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

  const status = computed<LoadStatus>(() => {
    if (loadingPage.value) return 'loading'
    if (!isAtEnd.value) return 'more'
    return rows.value.length ? 'end' : 'empty'
  })

  /** Requests one page, or all pages from `first` to `last`, which then replace the rows at once. */
  async function request(last: number, first = last): Promise<boolean> {
    const isLatest = latest.start()
    loadingPage.value = first
    failure.value = remedy.value = retry = undefined
    try {
      let loaded: Row[] = []
      const known = () => (first === 1 ? loaded : [...rows.value, ...loaded])
      for (let number = first; ; number++) {
        const response = await load(number, size, { fresh }, known)
        if (!isLatest()) return false
        const next = Array.isArray(response) ? { rows: response } : response
        loaded = [...loaded, ...next.rows]
        const isEnd = isLastPage(next, known().length)
        if (number < last && !isEnd) continue
        rows.value = known()
        page.value = number
        isAtEnd.value = isEnd
        return true
      }
    } catch (reason) {
      if (isLatest()) fail(reason, first, last)
      return false
    } finally {
      if (isLatest()) loadingPage.value = undefined
    }
  }

  function isLastPage({ rows: loaded, total, hasNextPage }: PageOfRows<Row>, count: number): boolean {
    const isLast = total === undefined ? loaded.length < size : count >= total
    return !loaded.length || (hasNextPage === undefined ? isLast : !hasNextPage)
  }

  function fail(reason: unknown, first: number, last: number): void {
    retry = () => request(last, first)
    // After a failed reload the old rows stay usable, so the failure doesn't take the footer's place.
    if (first === 1 && rows.value.length) return showFailure(reason)
    if (first === 1) clear()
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

  return {
    get rows() {
      return rows.value
    },
    set rows(next) {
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
    get failure() {
      return failure.value
    },
    get remedy() {
      return remedy.value
    },
    reload: () => loadFirstPage(false),
    refresh: () => loadFirstPage(true),
    update: () => request(Math.max(page.value, 1), 1),
    restart() {
      clear()
      return loadFirstPage(false)
    },
    async loadMore() {
      if (status.value === 'more') await request(page.value + 1)
    },
  }
}
