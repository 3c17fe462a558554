import type { PageRoutes } from '@/kit/pages'
import { WITH_STAND_INS } from '@/kit/standIns'
import { documentTexts } from '@/kit/storage'
import { addTexts, type Texts } from '@/kit/text'
import { HOME } from '@/community/core/navigation'
import type { CommunityPages, PageCode } from '.'
import { toPageStyle } from './pageStyle'
import pagesConfig, { extraPages } from './routes'

const firstTexts = import.meta.glob<Texts>('../{app,core,home,store,ui}/texts.ts', {
  eager: true,
  import: 'default',
})
const pages = import.meta.glob<CommunityPages>(['../*/pages.ts', '!../{api,core,store,ui}/*'], {
  eager: true,
  import: 'default',
})

/** Makes the first page's words known. All others lie in one file, which comes beside the code of another page. */
export function gatherTexts(): void {
  Object.values(firstTexts).forEach(addTexts)
}

function withTexts(route: string, page: PageCode | undefined): PageCode | undefined {
  if (!page || `/${route}` === HOME) return page
  return async () => (await Promise.all([page(), import('./moreTexts')]))[0]
}

/** Pairs each row of the route table with its feature's page. The gallery is for developers only. */
export function gatherPages(): PageRoutes {
  const code: Record<string, PageCode> = Object.assign({}, ...Object.values(pages))
  const hasGallery = WITH_STAND_INS && documentTexts.get('APP_ENV')?.startsWith('test')
  const rows = Object.entries({ ...pagesConfig.pages, ...extraPages }).filter(
    ([route]) => hasGallery || !route.startsWith('gallery/'),
  )
  return Object.fromEntries(
    rows.map(([route, row]) => [route, { ...toPageStyle(row), page: withTexts(route, code[route]) }]),
  )
}
