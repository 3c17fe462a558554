import type { FeaturePages, PageCode, RouteName } from '@/community/core/definePages'
import './titles/texts'

type RouteWithPage = { [Name in keyof FeaturePages]: keyof FeaturePages[Name] }[keyof FeaturePages]

const tables = import.meta.glob<object>(['../*/**/pages.ts', '!../{api,core,store,ui}/**'], {
  eager: true,
  import: 'default',
})
const gathered: Record<RouteWithPage, PageCode> = Object.assign({}, ...Object.values(tables))

/** The pages of all features. A property that is missing here is a route that no `pages.ts` has a page for. */
export const allPages: Record<RouteName, PageCode> = gathered
