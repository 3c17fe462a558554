import { byAddress, type Navigation, type RouteOf } from '@/kit/pages'

/**
 * The features' page tables. Each `pages.ts` adds its own under a name of its choice:
 *
 *     declare module '@/phone/core/routes' {
 *       interface PageTables {
 *         trips: typeof pages
 *       }
 *     }
 */
export interface PageTables {}

/** Every route of the phone app. */
export type Route = RouteOf<PageTables>

export const { open, replace, relaunch, switchTab, preload }: Navigation<Route> = byAddress
