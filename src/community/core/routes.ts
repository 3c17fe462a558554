import { byAddress, type Navigation, type RouteOf } from '@/kit/pages'

/** Filled in by the route table in `app/routes.ts`, which `core` may not import. */
export interface PageTables {}

/** Every route of the community. */
export type Route = RouteOf<PageTables>

/** Nothing but the home page ever lies below these: `switchTab` shows them, and `open` doesn't take them. */
export const TOP_LEVEL_ROUTES = [
  '/pages/index/index',
  '/pages/forum-page/classify-first',
  '/pages/mix-mall/index/index',
  '/pages/mix-mall/index/knowledge',
  '/pages/message-page/index',
  '/pages/user/index',
] as const satisfies Route[]
type TopLevelRoute = (typeof TOP_LEVEL_ROUTES)[number]

/** The routes that `open` takes. */
export type SubRoute = Exclude<Route, TopLevelRoute>

export const { open, replace, relaunch, switchTab, preload }: Navigation<Route, TopLevelRoute> = byAddress
