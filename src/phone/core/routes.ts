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

/** The pages of the tab bar: `switchTab` shows them, and neither `open` nor `replace` takes them. */
export type TabRoute =
  | '/pages/home/userCar/userCar'
  | '/pages/home/findPage/findPage'
  | '/pages/home/servePage/servePage'
  | '/pages/webview/webview1'
  | '/pages/home/userPage/userPage'

/** Where the app starts. */
export const VEHICLE_TAB = '/pages/home/userCar/userCar' satisfies TabRoute

/** The routes that `open` and `replace` take. */
export type SubRoute = Exclude<Route, TabRoute>

export const {
  open,
  replace,
  relaunch,
  switchTab,
  prepareTab,
  preload,
}: Navigation<Route, TabRoute, SubRoute> = byAddress
