import type { PageRoute, PageRoutes } from '@/kit/pages'
import { hasText, t } from '@/kit/text'
import { ENV } from '@/phone/core/http'
import { tabs } from './tabs'

const pages = import.meta.glob<PageRoutes>('../*/**/{pages,*Pages}.ts', { eager: true, import: 'default' })

// Every page may use the shared folders' texts.
import.meta.glob('../{core,store,ui}/texts.ts', { eager: true })

type Row = [route: string, page: PageRoute]

/** The pages of every feature. The gallery is for developers only. */
export function gatherPages(): PageRoutes {
  const tabPages = tabs.map(({ route, text }): Row => [route, { title: text }])
  const all = [...tabPages, ...Object.values(pages).flatMap((table) => Object.entries(table))]
  const routes = all.filter(([route]) => ENV !== 'prod' || !route.startsWith('gallery/'))
  // A written page wins over the placeholder in another feature's `linkedPages.ts`.
  const isWritten = ([, { page }]: Row) => page !== undefined
  return Object.fromEntries([...routes, ...routes.filter(isWritten)])
}

/** A title or a bar button stays empty, instead of showing its key, until its feature's texts have loaded. */
export function titleTranslator(routes: PageRoutes): (title: string) => string {
  const keys = new Set(
    Object.values(routes).flatMap(({ title, buttons = [] }) => [title, ...buttons.map(({ text }) => text)]),
  )
  return (title) => (keys.has(title) && !hasText(title) ? '' : t(title))
}
