import type { PageRoutes } from '@/kit/pages'
import { WITH_STAND_INS } from '@/kit/standIns'
import { documentTexts } from '@/kit/storage'
import type { CommunityPages, PageCode } from '.'
import { toPageStyle } from './pageStyle'
import pagesConfig, { extraPages } from './routes'

const pages = import.meta.glob<CommunityPages>(['../*/**/pages.ts', '!../{api,core,store,ui}/**'], {
  eager: true,
  import: 'default',
})

// Every page may use the shared folders' texts.
import.meta.glob('../{core,store,ui}/texts.ts', { eager: true })

/** Pairs each row of the route table with its feature's page. The gallery is for developers only. */
export function gatherPages(): PageRoutes {
  const code: Record<string, PageCode> = Object.assign({}, ...Object.values(pages))
  const hasGallery = WITH_STAND_INS && documentTexts.get('APP_ENV')?.startsWith('test')
  const rows = Object.entries({ ...pagesConfig.pages, ...extraPages }).filter(
    ([route]) => hasGallery || !route.startsWith('gallery/'),
  )
  return Object.fromEntries(rows.map(([route, row]) => [route, { ...toPageStyle(row), page: code[route] }]))
}
