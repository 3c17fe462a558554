import type { GoodsCategory, ProductFilter } from '@/community/api/mallGoods'

const MAX_RECENT_SEARCHES = 10

/** Every category below this one, each before its own children. */
export const descendantsOf = ({ child }: GoodsCategory): GoodsCategory[] =>
  child.flatMap((category) => [category, ...descendantsOf(category)])

export function filterOf({
  keyword,
  title,
  sid,
  recommend_sell,
}: Partial<Record<string, string>>): ProductFilter {
  const isRecommended = recommend_sell === '1'
  return {
    keyword: keyword || title,
    sid: (isRecommended && keyword ? 0 : sid) || 0,
    recommend_sell: isRecommended ? 1 : undefined,
  }
}

export const SORT_TABS = ['overall', 'sales', 'new', 'price'] as const
export type SortTab = (typeof SORT_TABS)[number]

/** The price tab starts with the cheapest, and turns round at every further tap. */
export function sortedBy(filter: ProductFilter, tab: SortTab): ProductFilter {
  return {
    ...filter,
    salesOrder: tab === 'sales' ? 'desc' : '',
    news: tab === 'new' ? 1 : '',
    priceOrder: tab !== 'price' ? '' : filter.priceOrder === 'asc' ? 'desc' : 'asc',
  }
}

export const withSearch = (recent: string[], keyword: string): string[] =>
  [...new Set([keyword, ...recent])].slice(0, MAX_RECENT_SEARCHES)
