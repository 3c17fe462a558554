import type { Component } from 'vue'
import type { CommunityRoute } from './routes'

export type PageCode = () => Promise<{ default: Component }>

/** A feature's pages, fetched on first use. How they look stands in the route table. */
export type CommunityPages = Partial<Record<CommunityRoute, PageCode>>

export function definePages(pages: CommunityPages): CommunityPages {
  return pages
}
