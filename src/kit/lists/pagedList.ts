import { computed, getCurrentScope, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'

/** A page of rows, with what the back-end says about the rest. */
export interface PageOfRows<Row> {
  rows: Row[]
  /** All rows there are. */
  total?: number
  hasNextPage?: boolean
}

export type PageReason = 'reload' | 'more'

/** Answers the rows of a page, counted from 1, and rejects when they can't be had. */
export type LoadPage<Row> = (
  page: number,
  size: number,
  reason: PageReason,
) => Promise<Row[] | PageOfRows<Row>>

/** 0: more can be loaded, 1: loading, 2: everything is there, 3: there is nothing. */
export type LoadStatus = 0 | 1 | 2 | 3

export interface PagedList<Row> {
  /** A page may change them, row by row or as a whole. */
  rows: Row[]
  /** The last page that came; 0 before the first. */
  readonly page: number
  readonly status: LoadStatus
  /** The first page is asked for anew while the old rows still show. */
  readonly isRefreshing: boolean
  /** Why the next rows didn't come; undefined when nothing keeps them back. */
  readonly failure: string | undefined
  /** Asks for the first page, while the old rows stay. Never rejects: it answers whether new ones came. */
  reload(): Promise<boolean>
  /** The same without the old rows: they belong to another tab, filter or search. */
  restart(): Promise<boolean>
  /** Asks for the next page, and after a failure for the same one again. */
  loadMore(): Promise<void>
}

/**
 * A list that comes page by page: the newest request wins, a page number moves on success only, and a short page
 * is the last one where the back-end doesn't say more.
 */
export function usePagedList<Row>(load: LoadPage<Row>, { size = 20 } = {}): PagedList<Row> {
  const rows = shallowRef(liveRows<Row>([]))
  const running = ref<PageReason>()
  const failure = ref<string>()
  const page = ref(0)
  const isAtEnd = ref(false)
  let newest = 0

  const status = computed<LoadStatus>(() => {
    if (running.value) return 1
    if (!isAtEnd.value) return 0
    return rows.value.length ? 2 : 3
  })

  async function ask(wanted: number, reason: PageReason): Promise<boolean> {
    const request = ++newest
    running.value = reason
    failure.value = undefined
    const [answer] = await Promise.allSettled([load(wanted, size, reason)])
    if (request !== newest) return false

    running.value = undefined
    if (answer.status === 'rejected') fail(answer.reason, reason)
    else take(Array.isArray(answer.value) ? { rows: answer.value } : answer.value, wanted)
    return answer.status === 'fulfilled'
  }

  function take({ rows: came, total, hasNextPage }: PageOfRows<Row>, wanted: number): void {
    rows.value = liveRows(wanted === 1 ? came : [...rows.value, ...came])
    page.value = wanted
    const isLast = total === undefined ? came.length < size : rows.value.length >= total
    isAtEnd.value = !came.length || (hasNextPage === undefined ? isLast : !hasNextPage)
  }

  function fail(problem: unknown, reason: PageReason): void {
    const text = failureText(problem)
    // The old rows stay and can be read on: only a toast tells that they are old.
    if (reason === 'reload' && rows.value.length) toast(text)
    else failure.value = text
  }

  function restart(): Promise<boolean> {
    rows.value = liveRows<Row>([])
    isAtEnd.value = false
    page.value = 0
    return ask(1, 'reload')
  }

  async function loadMore(): Promise<void> {
    if (status.value === 0) await ask(page.value + 1, page.value ? 'more' : 'reload')
  }

  if (getCurrentScope()) onScopeDispose(() => newest++)

  return {
    get rows() {
      return rows.value
    },
    set rows(next) {
      rows.value = liveRows(next)
    },
    get page() {
      return page.value
    },
    get status() {
      return status.value
    },
    get isRefreshing() {
      return running.value === 'reload' && rows.value.length > 0
    },
    get failure() {
      return failure.value
    },
    reload: () => ask(1, 'reload'),
    restart,
    loadMore,
  }
}

/** A change in one of the rows shows; their type stays their own. */
function liveRows<Row>(rows: Row[]): Row[]
function liveRows(rows: unknown[]): unknown[] {
  return reactive(rows)
}
