import { t } from '@/kit/text'
import type { ColumnFilter } from '@/community/api/mallGoods'

export type SearchOrder = NonNullable<ColumnFilter['order']>

/** The order after a tap on a sort tab. The price starts with the dearest; a further tab leaves the order alone. */
export function orderAfter(tab: number, order: SearchOrder): SearchOrder {
  const orders = ['', order === 'price desc' ? 'price asc' : 'price desc', 'sales desc'] as const
  return orders[tab] ?? order
}

export function sortTabs(
  order: SearchOrder,
): { text: string; order?: '' | 'asc' | 'desc'; onlyFalls?: boolean }[] {
  const arrowOf = (field: string) =>
    (['asc', 'desc'] as const).find((way) => order === `${field} ${way}`) ?? ''
  return [
    { text: t('school.newest') },
    { text: t('school.price'), order: arrowOf('price') },
    { text: t('school.sales'), order: arrowOf('sales'), onlyFalls: true },
  ]
}
