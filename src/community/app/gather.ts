import type { PageRoutes } from '@/kit/pages'
import { WITH_STAND_INS } from '@/kit/standIns'
import { documentTexts } from '@/kit/storage'
import type { CommunityPages, PageCode } from '.'
import { toPageStyle } from './pageStyle'
import pagesConfig, { extraPages } from './routes'

type CodeByRoute = Record<string, PageCode | undefined>

// The other tables name every file of every page, which the first screen shouldn't wait for.
const firstTables = import.meta.glob<CommunityPages>('../{home,auto-login}/pages.ts', {
  eager: true,
  import: 'default',
})

// Every page may use the shared folders' texts.
import.meta.glob('../{core,store,ui}/texts.ts', { eager: true })

const firstPages: CodeByRoute = Object.assign({}, ...Object.values(firstTables))
let allPages: CodeByRoute | undefined

export async function loadPageTables(): Promise<void> {
  allPages = (await import('./pageTables')).allPages
}

function codeOf(route: string): PageCode | undefined {
  if (allPages) return allPages[route]
  return (
    firstPages[route] ??
    (() => loadPageTables().then(() => codeOf(route)?.() ?? import('@/kit/pages/MissingPage.vue')))
  )
}

/** Pairs each row of the route table with its feature's page. The gallery is for developers only. */
export function gatherPages(): PageRoutes {
  const hasGallery = WITH_STAND_INS && documentTexts.get('APP_ENV')?.startsWith('test')
  const rows = Object.entries({ ...pagesConfig.pages, ...extraPages }).filter(
    ([route]) => hasGallery || !route.startsWith('gallery/'),
  )
  return Object.fromEntries(
    rows.map(([route, row]) => [
      route,
      {
        ...toPageStyle(row),
        get page() {
          return codeOf(route)
        },
      },
    ]),
  )
}
