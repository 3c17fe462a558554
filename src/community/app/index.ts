import type { Component } from 'vue'
import type { CommunityRoute } from './routes'

export type PageCode = () => Promise<{ default: Component }>

/** The features' page tables. Each `pages.ts` adds its own, so that the compiler finds a route without a page. */
export interface PageTables {}

/** A feature's lazily loaded pages. Their titles and bars are in the route table. */
export function definePages<Route extends CommunityRoute>(pages: Record<Route, PageCode>) {
  return pages
}
