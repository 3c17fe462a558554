import { asText } from '@/kit/data'
import { loadingHider } from '@/kit/feedback'
import {
  addressBelow,
  back,
  byAddress,
  getCurrentPages,
  onLoad,
  type OpenOptions,
  type PageView,
  type RouteOptions,
  usePage,
} from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { webStorage } from '@/kit/storage'
import { host } from '@/kit/webview'
import { HOME, routerTo, routerToAddress } from '.'
import { replace, type Route } from '../routes'

/** Going back to this page would log in again and return here. */
export const AUTO_LOGIN = 'pages/auto-login/auto-login'
const BACK_PATH = 'publishBackPath'
const tabRoutes = [
  'pages/index/index',
  'pages/message-page/index',
  'pages/forum-page/classify-first',
  'pages/user/index',
]

/** Whether the phone app opens this address on a page of its own, from which back leads to the phone's page. */
export const hasPhoneBelow = (address: string): boolean =>
  host.isPhone() && /ucenter-list\/page-(post|follow|fans|collect)\b/.test(address)

/** The page `n` places below the top of the stack. */
function getPrePage(n = 0): PageView | undefined {
  return getCurrentPages().at(-1 - n)
}

/** Whether the only page is one that the phone app has opened directly. */
export const isOpenedByPhone = (): boolean => !getPrePage(1) && hasPhoneBelow(getPrePage()?.route ?? '')

/** Goes back one page, or opens `route` if there is no page to go back to. */
export async function routeBack(route: Route): Promise<void> {
  // In the phone's tab there is no page to return to, and the community goes on.
  if (isOpenedByPhone() && (await host.goBack())) return
  // The mask of something slow would block the next page until this one's request ends.
  const endMask = loadingHider()
  if (getCurrentPages().length < 2) await routerTo({ url: route }).then(endMask)
  // A page can refuse to be closed.
  else await back().then(endMask, () => {})
}

export const historyBack = (): Promise<void> => routeBack(HOME)

export async function customNavigateBack(): Promise<void> {
  if (getPrePage(1)?.route === AUTO_LOGIN) await routerTo({ url: HOME })
  else await historyBack()
}

/** They don't tell one page from another: the cashier's `type` of an order, and the first tab of a member's card. */
const HINTS = ['type', 'forumType']

function isRightBelow(url: Route, { query = {} }: RouteOptions): boolean {
  const opener = getPrePage(1)
  const isSame = (name: string) =>
    HINTS.includes(name) || String(query[name] ?? '') === (opener?.options[name] ?? '')
  return `/${opener?.route}` === url && Object.keys(query).every(isSame)
}

/**
 * Puts a page in the place of this one. If the same page lies right below, it goes back there, so that nobody meets it
 * twice. Only for pages that load at every show, or after what was done here.
 */
export async function replaceOrReturn<To extends Route>(
  url: To,
  options: OpenOptions<NoInfer<To>> = {},
): Promise<void> {
  if (isRightBelow(url, options)) await back()
  else await replace(url, options)
}

/** Opens a page, or goes back to it if it lies right below. For pages that lead to each other. */
export async function openOrReturn(url: Route, options: RouteOptions = {}): Promise<void> {
  if (isRightBelow(url, options)) await back()
  else await routerTo({ url, ...options })
}

/** `replaceOrReturn` for a list that must start at its top, where the reader finds what was just published. */
export async function replaceByNewList(url: Route, options: RouteOptions): Promise<void> {
  if (isRightBelow(url, options)) await back()
  await replace(url, options)
}

/**
 * Remembers where a publishing flow ends.
 * @public
 */
export function publishBackPath(route: string): void {
  webStorage.set(BACK_PATH, route)
}

/**
 * Leaves the publishing flow.
 * @public
 */
export async function turnPublishBackPath(): Promise<void> {
  const route = asText(webStorage.get(BACK_PATH))
  const isSelecting = getPrePage()?.route === 'packageB/publish/publish-select'
  if (tabRoutes.includes(route)) await routerToAddress(`/${route}`)
  else if (!route || isSelecting) await routerTo({ url: HOME })
  else await byAddress.replace(`/${route}`).catch(() => routerTo({ url: HOME }))
}

/** For the query of a page that must lead back here, also after a reload: see `useWayBack` and `returnToOpener`. */
export function wayBack(): { from?: string } {
  const opener = getPrePage()
  return { from: opener && pageUrl(`/${opener.route}`, opener.options) }
}

/**
 * After a reload no page lies below to take a choice, so this leads back to the one that asked for it. That one, too,
 * then starts as after a reload.
 */
export function useWayBack(): void {
  const { hasOpener, query } = usePage()
  onLoad(() => {
    if (!hasOpener && query.from) void byAddress.relaunch(query.from).catch(() => {})
  })
}

/** Leaves a form for the page that opened it, also after a reload and, if it was opened with `wayBack`, after a login. */
export async function returnToOpener(): Promise<void> {
  const opener = getPrePage()?.options.from ?? addressBelow()
  await (opener && !getPrePage(1) ? byAddress.relaunch(opener) : historyBack())
}

/** Goes back `delta` pages, by default to the first page. */
export async function goBackHomePage(delta = getCurrentPages().length - 1): Promise<void> {
  if (delta > 0) await back(delta)
}
