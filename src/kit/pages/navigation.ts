import { type Component, h } from 'vue'
import { Cancelled } from '@/kit/failure'
import { loadAhead } from '@/kit/loadAhead'
import { pageUrl } from '@/kit/pageUrl'
import { readAddress } from './address'
import { currentOwner } from './current'
import { closeTopLayer } from './layers'
import { loadCode } from './loader'
import type { Channel, OpenerChannel } from './messages'
import { Page } from './page'
import PageHost from './PageHost.vue'
import { findPage } from './provided'
import { PageStack } from './stack'
import type {
  BackSource,
  Navigation,
  OpenOptions,
  PageRoute,
  PagesOptions,
  PageView,
  ShareContent,
} from './types'

let stack = new PageStack({ routes: {}, entry: '', topLevel: [] })

/** Returns the component that renders the page stack; an app mounts it once in its root. */
export function createPages(options: PagesOptions): Component {
  const own = new PageStack(options)
  stack = own
  return () => h(PageHost, { stack: own })
}

export function definePages<Route extends string>(pages: Record<Route, PageRoute>): Record<Route, PageRoute> {
  return pages
}

// The stack carries any message; the overloads add the types that the page has declared.
function open<To extends string>(address: To, options?: OpenOptions<To>): Promise<OpenerChannel<To>>
function open(address: string, options?: OpenOptions): Promise<Channel> {
  return stack.open(pageUrl(address, options?.query), options)
}

function replace<To extends string>(address: To, options?: OpenOptions<To>): Promise<OpenerChannel<To>>
function replace(address: string, options?: OpenOptions): Promise<Channel> {
  return stack.replace(pageUrl(address, options?.query), options)
}

/**
 * Navigation to an address that is only known at run time (from a link, the back-end or storage): "/route?query",
 * "route?query" or a path relative to the top page. The compiler can't check it, so handle the rejection.
 * For a route that the code names, use the app's `core/routes`.
 */
export const byAddress: Navigation<string, string> = {
  open,
  replace,
  relaunch: (address, options) => stack.relaunch(pageUrl(address, options?.query)),
  switchTab: (address, options) => stack.switchTab(pageUrl(address, options?.query)),
  prepareTab: (address) => stack.prepareTab(address),
  async preload(address, { isNext = false } = {}) {
    const route = stack.routeOf(address)
    if (!route) return false
    const load = () => loadCode(route.page)
    return Boolean(await (isNext ? load().catch(() => {}) : loadAhead(load)))
  },
}

/** Returns how many pages closed; rejects if there is no page below or the page refuses. */
export function back(count?: number, by?: BackSource): Promise<number> {
  return stack.back(count, by)
}

/** For a page that draws its own bar: whether the bar needs a back control. */
export function canGoBack(): boolean {
  const page = callingPage()
  return page !== undefined && stack.canGoBack(page)
}

/** What that control does: goes back one page, or to the entry page if there is none below. Never rejects. */
export function pressBack(): Promise<void> {
  return stack.pressBack()
}

/** Closes the newest open dialog or popup, for a back request from outside the browser. False if none is open. */
export function closeLayer(): boolean {
  return closeTopLayer(stack.top)
}

/** The open pages, from the bottom of the stack to the top. */
export function getCurrentPages(): PageView[] {
  return stack.pages.map((page) => page.view)
}

/**
 * For a request between a tap and the page that it opens. Rejects with `Cancelled` if the person has turned to another
 * page by then.
 */
export async function whileHere<Result>(request: Promise<Result>): Promise<Result> {
  const page = stack.top
  await Promise.allSettled([request])
  if (stack.top !== page) throw new Cancelled()
  return request
}

/** Sets the title of the calling page. After an await, use `setStyle` of `usePage`. */
export function setTitle(text: string): void {
  const page = callingPage()
  if (page) page.style.title = text
}

export function setPullDownEnabled(enabled: boolean): void {
  const page = callingPage()
  if (page) page.state.canPull = enabled
}

/** Changes a tab's badge or hides it; without a tab bar it does nothing. */
export function setTab(
  index: number,
  change: { text?: string; badge?: string; dot?: boolean; visible?: boolean },
): void {
  Object.assign(stack.tabs[index] ?? {}, change)
}

/**
 * Returns what the top page's `onShare` handler offers, for a host that has a share menu of its own.
 * @public
 */
export function askShare(): ShareContent | undefined {
  return stack.top?.hooks.share.run().at(-1)
}

/** For journeys, which reach pages without walking there. */
export const pageDriver = {
  routes: (): string[] => Object.keys(stack.options.routes),
  /** Opens any page, also a top-level one. It can take the place of the top page, unless that is the first. */
  async show(url: string, messages?: Record<string, unknown>, takesPlace = false): Promise<void> {
    const { topLevel, tabs = [] } = stack.options
    const isTopLevel = [...topLevel, ...tabs.map(({ route }) => route)].includes(readAddress(url).route)
    const way = takesPlace && stack.pages.length > 1 ? 'replace' : 'open'
    await (isTopLevel ? stack.relaunch(url) : stack[way](url, { messages }))
  },
}

/** The page whose setup or hook is running; at any other time, the top page. */
function callingPage(): Page | undefined {
  const owner = currentOwner()
  return findPage() ?? (owner instanceof Page ? owner : stack.top)
}
