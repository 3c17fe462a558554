import type { PageRoutes } from '@/kit/pages'
import { WITH_STAND_INS } from '@/kit/standIns'
import type { PageCode } from '@/community/core/definePages'
import { toPageStyle } from './pageStyle'
import pagesConfig, { galleryPages, hasPage } from './routes'

// The other tables name every file of every page, which the first screen shouldn't wait for.
const firstTables = import.meta.glob<object>('../{home,auto-login}/pages.ts', {
  eager: true,
  import: 'default',
})

// Every page may use the shared folders' texts.
import.meta.glob('../{core,store,ui}/texts.ts', { eager: true })

let knownPages: Record<string, PageCode> = Object.assign({}, ...Object.values(firstTables))

export async function loadPageTables(): Promise<void> {
  knownPages = (await import('./pageTables')).allPages
}

async function loadPage(route: string): ReturnType<PageCode> {
  if (!knownPages[route]) await loadPageTables()
  return knownPages[route]?.() ?? Promise.reject(new Error(`No feature has a page for ${route}.`))
}

/** Pairs each row of the route table with its feature's page. The gallery is for developers only. */
export function gatherPages(): PageRoutes {
  const rows = Object.entries({ ...pagesConfig.pages, ...(WITH_STAND_INS && galleryPages) })
  return Object.fromEntries(
    rows
      .filter(([route]) => hasPage(route))
      .map(([route, row]) => [route, { ...toPageStyle(row), page: () => loadPage(route) }]),
  )
}
