import type { Component } from 'vue'
import type { Route } from './routes'

export type PageCode = () => Promise<{ default: Component }>

/** A route as the route table writes it, without the leading slash. */
export type RouteName = Route extends `/${infer Name}` ? Name : never

/** The features' page tables. Each `pages.ts` adds its own, so that the compiler finds a route without a page. */
export interface FeaturePages {}

/** A feature's lazily loaded pages. Their titles and bars are in the route table. */
export function definePages<Name extends RouteName>(pages: Record<Name, PageCode>) {
  return pages
}
