import { onMounted, onScopeDispose } from 'vue'
import type { HookList } from './hookList'
import type { Channel, PageChannel } from './messages'
import { everyPage, type Page } from './page'
import { findPage } from './provided'
import type { OwnPage, PageView } from './types'

/** The page that a component or composable belongs to; throws outside a page. */
export function usePage(): OwnPage {
  const page = findPage()
  if (!page) throw new Error('usePage: no page around.')
  return {
    route: page.route,
    query: page.query,
    hasOpener: page.hasOpener,
    get isVisible() {
      return page.state.isVisible
    },
    get layer() {
      return page.layer
    },
    setStyle: (style) => void Object.assign(page.style, style),
    scrollTo: (top, smooth) => page.scroller?.scrollTo({ top, behavior: smooth ? 'smooth' : 'instant' }),
  }
}

/** The page's end of the channel to its opener, typed by its route: `useChannel<'/pages/trip'>()`. */
export function useChannel<Route extends string = never>(): PageChannel<Route>
export function useChannel(): Channel {
  const page = findPage()
  if (!page) throw new Error('useChannel: no page around.')
  return page.channel
}

/** Outside a page, a hook can be registered but never runs. */
function createHook<Values extends unknown[], Result>(
  pick: (hooks: Page['hooks']) => HookList<Values, Result>,
  /** Runs the handler of a component that is set up after the event has fired. */
  catchUp?: (page: Page, run: (...values: Values) => void) => void,
) {
  return (handler: (...values: Values) => Result): void => {
    const page = findPage()
    if (!page) return
    const list = pick(page.hooks)
    onScopeDispose(list.add(handler))
    catchUp?.(page, (...values) => list.runOne(handler, ...values))
  }
}

export const onLoad = createHook(
  (hooks) => hooks.load,
  (page, run) => page.isLoaded && run(page.query),
)
export const onShow = createHook(
  (hooks) => hooks.show,
  (page, run) => page.state.isVisible && onMounted(run),
)
export const onReady = createHook(
  (hooks) => hooks.ready,
  (page, run) => page.isReady && onMounted(run),
)
export const onHide = createHook((hooks) => hooks.hide)
export const onUnload = createHook((hooks) => hooks.unload)
/** The indicator stops when the handler's promise settles. */
export const onPullDownRefresh = createHook((hooks) => hooks.pullDownRefresh)
export const onReachBottom = createHook((hooks) => hooks.reachBottom)
export const onScroll = createHook((hooks) => hooks.scroll)
/** Return false to refuse. Open popups take the user's back first; then the newest handler is asked first. */
export const onBackRequest = createHook((hooks) => hooks.backRequest)

/** Fires on every tap, even if the tab is already selected. */
export const onTabTap = createHook((hooks) => hooks.tabTap)
export const onBarButton = createHook((hooks) => hooks.barButton)
export const onResize = createHook((hooks) => hooks.resize)
/** The handler returns what to share when the user shares the page. */
export const onShare = createHook((hooks) => hooks.share)

/** Resolves once the next page to show has been painted. */
export function firstPagePainted(): Promise<void> {
  return new Promise((resolve) => {
    const stop = everyPage.show.add(() => {
      stop()
      // A task that is queued in a frame's callback runs after that frame is painted.
      requestAnimationFrame(() => setTimeout(resolve))
    })
  })
}

/** Hooks that run for every page, before its own. */
export function onEveryPage(hooks: { [Event in keyof typeof everyPage]?: (page: PageView) => void }): void {
  if (hooks.load) everyPage.load.add(hooks.load)
  if (hooks.show) everyPage.show.add(hooks.show)
  if (hooks.hide) everyPage.hide.add(hooks.hide)
  if (hooks.unload) everyPage.unload.add(hooks.unload)
}
