import type { LoadOptions } from '@/kit/state'
import { getKindGoods, getStoreSet } from '@/community/api/mallGoods'
import type { PageQuery } from '@/community/core/pagedList'

const MAX_AGE_MS = 600_000

/** Keeps the results of `load` in memory for ten minutes, so that the mall shows at once when it is opened again. */
function cached<Data>(load: (key: string) => Promise<Data>) {
  const entries = new Map<string, { data: Data; time: number }>()

  return async (key: string, { fresh }: LoadOptions): Promise<Data> => {
    const entry = entries.get(key)
    if (entry && !fresh && Date.now() - entry.time <= MAX_AGE_MS) return entry.data
    const data = await load(key)
    entries.set(key, { data, time: Date.now() })
    return data
  }
}

export const PAGE_SIZE = 10

const kinds = cached(getStoreSet)
const firstPages = cached((cid) => getKindGoods({ cid, page: 1, row: PAGE_SIZE }))

export const loadKinds = (options: LoadOptions) => kinds('', options)

export const loadKindGoods = (cid: string, page: PageQuery, options: LoadOptions) =>
  page.page === 1 ? firstPages(cid, options) : getKindGoods({ ...page, cid })
