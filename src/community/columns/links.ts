/*
 * Gathers the ways into the column pages, so that callers pass records or ids and not routes. The
 * reader is chosen by the goods first and by the issue's kind second.
 */
import type { RouteOptions } from '@/kit/pages'
import { type ColumnCatalogueEntry, type ColumnGoods, ColumnKind } from '@/community/api/records/column'
import { routerTo } from '@/community/core/navigation'
import { open, type SubRoute } from '@/community/core/routes'

const READERS: Record<number, SubRoute> = {
  [ColumnKind.audio]: '/packageC/columnsRead/readAudio',
  [ColumnKind.video]: '/packageC/columnsRead/readVideo',
}

export const openSchool = () => routerTo({ url: '/pages/mix-mall/index/knowledge' })

export const openMemberCentre = () => routerTo({ url: '/packageB/member/member-center' })

export const openColumn = ({ id, type }: { id: string; type?: number }) =>
  open('/packageC/columnsDetails/columnsDetails', { query: { id, type } })

/** Opens an issue in the reader of its kind. A single item has a reader of its own. */
export function openReader(
  goods: ColumnGoods,
  issue: ColumnCatalogueEntry,
  show: (reader: SubRoute, options: RouteOptions) => Promise<unknown> = open,
) {
  // A video issue of a column opens `readVideo`, and a kind without an entry in `READERS` opens
  // `readArticle`. For goods that aren't a column the issue's kind plays no part.
  const route =
    goods.type === ColumnKind.column
      ? (READERS[issue.type] ?? '/packageC/columnsRead/readArticle')
      : '/packageC/columnsRead/readSingle'
  return show(route, { query: { id: goods.id, contentId: issue.id } })
}
