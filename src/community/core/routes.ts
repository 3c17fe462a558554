import { byAddress, type Navigation, type RouteOf } from '@/kit/pages'

/** Filled in by the route table in `app/routes.ts`, which `core` may not import. */
export interface PageTables {}

/** Every route of the community. */
export type Route = RouteOf<PageTables>

export const { open, replace, relaunch, switchTab, preload }: Navigation<Route> = byAddress
