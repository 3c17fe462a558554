import type { PageRoute, PageRoutes } from '@/kit/pages'
import { VEHICLE_TAB } from '@/phone/core/app'
import { ENV } from '@/phone/core/http'
import { loadMoreTexts } from './gatherTexts'
import { tabs } from './tabs'

const pages = import.meta.glob<PageRoutes>('../*/{pages,*Pages}.ts', { eager: true, import: 'default' })

type Row = [route: string, page: PageRoute]

/** The pages of every feature. The gallery is for those who build the app. */
export function gatherPages(): PageRoutes {
  const tabPages = tabs.map(({ route, text }): Row => [route, { title: text }])
  const all = [...tabPages, ...Object.values(pages).flatMap((table) => Object.entries(table))]
  const routes = all.filter(([route]) => ENV !== 'prod' || !route.startsWith('gallery/'))
  // A feature may name a page that another one brings.
  const isWritten = ([, { page }]: Row) => page !== undefined
  return Object.fromEntries([...routes, ...routes.filter(isWritten).map(withTexts)])
}

/** Only the first screen has its words already. */
function withTexts([route, { page, ...look }]: Row): Row {
  if (!page || `/${route}` === VEHICLE_TAB) return [route, { ...look, page }]
  return [route, { ...look, page: async () => (await Promise.all([page(), loadMoreTexts()]))[0] }]
}
