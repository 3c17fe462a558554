import type { Component } from 'vue'
import type {
  BackSource,
  Channel,
  OpenOptions,
  PageRoutes,
  PagesOptions,
  PageStyle,
  PageView,
  Query,
} from './types'

export type * from './types'

// Contract first: the bodies follow.
const pending = (): never => {
  throw new Error('not there yet')
}

/** The component that draws the stack; an app mounts it once in its root. */
export function createPages(_options: PagesOptions): Component {
  return pending()
}
export function definePages(routes: PageRoutes): PageRoutes {
  return routes
}

/** Rejects at once for an unknown route, a web address and a top-level page. */
export async function open(_url: string, _options?: OpenOptions): Promise<Channel> {
  return pending()
}
export async function replace(_url: string, _options?: OpenOptions): Promise<Channel> {
  return pending()
}
export async function relaunch(_url: string): Promise<void> {
  return pending()
}
export async function switchTab(_url: string): Promise<void> {
  return pending()
}
/** Answers how many pages closed; rejects when there is none below or a page refuses. */
export async function back(_count?: number, _by?: BackSource): Promise<number> {
  return pending()
}
/** Fetches a page's code ahead; never fails. */
export async function preload(_url: string): Promise<void> {}
export function getCurrentPages(): PageView[] {
  return pending()
}

/** The page that a component or composable belongs to. */
export function usePage(): {
  readonly route: string
  readonly query: Query
  /** This page's end of the channel to its opener. */
  readonly channel: Channel
  /** False after a reload and for pages that nobody opened. */
  readonly hasOpener: boolean
  readonly isVisible: boolean
  setStyle(style: Partial<PageStyle>): void
  scrollTo(top: number, smooth?: boolean): void
  /** Where popups of this page go: above its bars and the tab bar, hidden with the page. */
  readonly layer: HTMLElement
} {
  return pending()
}
/** The current page's title, or that of the page with this route, also when it is covered. */
export function setTitle(_text: string, _route?: string): void {}
export function stopPullDown(): void {}
export function setPullDownEnabled(_enabled: boolean): void {}
export function setTab(_index: number, _change: { badge?: string; dot?: boolean; visible?: boolean }): void {}
/** The public address of a route. */
export function addressOf(_route: string, _query?: Query): string {
  return pending()
}

type Hook<Values extends unknown[], Result = void> = (handler: (...values: Values) => Result) => void
export const onLoad: Hook<[query: Query], void | Promise<void>> = pending
export const onShow: Hook<[]> = pending
export const onReady: Hook<[]> = pending
export const onHide: Hook<[]> = pending
export const onUnload: Hook<[]> = pending
export const onPullDownRefresh: Hook<[], void | Promise<unknown>> = pending
export const onReachBottom: Hook<[]> = pending
export const onScroll: Hook<[top: number]> = pending
/** Answer false to refuse. */
export const onBackRequest: Hook<[by: BackSource], boolean | void> = pending
export const onTabTap: Hook<[]> = pending
export const onBarButton: Hook<[index: number]> = pending
export const onResize: Hook<[size: { width: number; height: number }]> = pending
/** What the host asks for when a person shares the page. */
export const onShare: Hook<[], { title: string; path?: string; picture?: string }> = pending

/** Hooks that run for every page, before its own. */
export function onEveryPage(_hooks: {
  load?: (page: PageView) => void
  show?: (page: PageView) => void
  hide?: (page: PageView) => void
  unload?: (page: PageView) => void
}): void {}

/** A timer that ends with its page; plain timers outlive it. */
export function usePageTimer(): {
  after(ms: number, run: () => void): () => void
  every(ms: number, run: () => void): () => void
} {
  return pending()
}
