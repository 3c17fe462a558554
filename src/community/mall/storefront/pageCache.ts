/*
 * Loads the storefront's kinds and their goods. The kinds and the first page of each kind go
 * through a cache, later pages straight to the API.
 */
import type { LoadOptions } from '@/kit/state'
import { getKindGoods, getStoreSet } from '@/community/api/mallGoods'
import type { PageQuery } from '@/community/core/pagedList'
import { cached } from '@/community/ui/shop/cached'

export const PAGE_SIZE = 10

const kinds = cached(getStoreSet)
const firstPages = cached((cid) => getKindGoods({ cid, page: 1, row: PAGE_SIZE }))

export const loadKinds = (options: LoadOptions) => kinds('', options)

/**
 * A first page ignores `page.row` and uses `PAGE_SIZE`, so callers must page by that size.
 */
export const loadKindGoods = (cid: string, page: PageQuery, options: LoadOptions) =>
  page.page === 1 ? firstPages(cid, options) : getKindGoods({ ...page, cid })
