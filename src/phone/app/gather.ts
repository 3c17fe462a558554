import type { PageRoutes } from '@/kit/pages'
import { hasText, t } from '@/kit/text'
import { ENV } from '@/phone/core/http'

const pages = import.meta.glob<PageRoutes>('../*/**/{pages,*Pages}.ts', { eager: true, import: 'default' })

// Every page may use the shared folders' texts.
import.meta.glob('../{core,store,ui}/texts.ts', { eager: true })

/** The pages of every feature. The gallery is for developers only. */
export function gatherPages(): PageRoutes {
  const routes = Object.values(pages).flatMap((table) => Object.entries(table))
  return Object.fromEntries(routes.filter(([route]) => ENV !== 'prod' || !route.startsWith('gallery/')))
}

/** A title or a bar button stays empty, instead of showing its key, until its feature's texts have loaded. */
export function titleTranslator(routes: PageRoutes): (title: string) => string {
  const keys = new Set(
    Object.values(routes).flatMap(({ title, buttons = [] }) => [title, ...buttons.map(({ text }) => text)]),
  )
  return (title) => (keys.has(title) && !hasText(title) ? '' : t(title))
}
