import type { Component } from 'vue'
import type { CommunityRoute } from './routes'

export type PageCode = () => Promise<{ default: Component }>

/** A feature's lazily loaded pages. Their titles and bars are in the route table. */
export type CommunityPages = Partial<Record<CommunityRoute, PageCode>>

export function definePages(pages: CommunityPages): CommunityPages {
  return pages
}
