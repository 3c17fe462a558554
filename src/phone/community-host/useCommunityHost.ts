import { type Ref, ref, watch } from 'vue'
import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { onReconnect } from '@/kit/network'
import { back, onBackRequest, onHide, onReady, onShow, onTabTap, onUnload, usePage } from '@/kit/pages'
import { t } from '@/kit/text'
import type { WebViewHandle } from '@/kit/webview'
import type { DocumentHooks } from '@/kit/webview/bridge'
import { UserUtil } from '@/phone/core/http'
import { communityAddress, isLoadingAddress, loadingAddress, standbyAddress } from './address'
import { getAutoLoginUrl } from './api'
import { createBridge } from './bridge'

const HOME = '/pages/index/index'
const STALE_AFTER_MS = 8 * 60 * 60 * 1000
const DOUBLE_TAP_MS = 250
/** A page that asks for another login this soon is refused whatever the session, and would reload for ever. */
const LOGIN_LOOP_MS = 10_000

export interface HostOptions {
  /** Hands over, once, the community route to open, with its query. Another page may leave a new one while this is hidden. */
  takeRoute: () => string | undefined
  /** Lets the loading page offer a way out. */
  showBack?: boolean
  /** For a page that is built out of sight: the community loads at once, in place of the loading page. */
  standby?: boolean
}

/** The page that shows the community: the loading page first, then, with the rider's signed login, the community itself. */
export function useCommunityHost(
  view: Readonly<Ref<WebViewHandle | null>>,
  { takeRoute, showBack = false, standby }: HostOptions,
) {
  const page = usePage()
  const pageUrl = ref(standby ? standbyAddress() : loadingAddress(showBack))
  /** guest: nobody is logged in; lost: no document came. */
  const state = ref<'open' | 'guest' | 'lost'>(UserUtil.isLogin() ? 'open' : 'guest')
  /** The document at `pageUrl` has loaded. */
  const hasArrived = ref(false)
  watch(pageUrl, () => (hasArrived.value = false))
  let pageRoute = HOME
  /** Where the next login leads. */
  let targetRoute = HOME
  let lastReturnTime = 0
  let loading = false
  let hasFailed = false
  let unloaded = false
  let lastShowTime = 0
  let lastTapTime = 0

  function call<Hook extends keyof DocumentHooks>(hook: Hook, ...data: DocumentHooks[Hook]): boolean {
    return view.value?.call(hook, ...data) ?? false
  }

  /** Asks again if another page is wanted by the time of the answer. */
  async function getSignedAddress(): Promise<string> {
    const route = targetRoute
    const address = await getAutoLoginUrl(route)
    return route === targetRoute ? address : getSignedAddress()
  }

  async function getPageUrl(): Promise<void> {
    if (loading) return
    loading = true
    try {
      const address = communityAddress(await getSignedAddress())
      if (!address) throw { code: 300, message: t('app.appTip88') }
      const isHandedOver = !isLoadingAddress(pageUrl.value) && call('onAppLogin', address)
      if (!isHandedOver) pageUrl.value = address
    } catch (reason) {
      if (unloaded) return
      // On another tab the message would seem to be about that one.
      if (page.isVisible) toast(failureText(reason))
      handleError()
    } finally {
      loading = false
    }
  }

  function loadPage(): void {
    state.value = UserUtil.isLogin() ? 'open' : 'guest'
    if (state.value === 'open') void getPageUrl()
  }

  /** Starts the community on standby, unless it hasn't loaded or the language has changed since. */
  function endStandby(): void {
    const isUsable = state.value === 'open' && pageUrl.value === standbyAddress()
    if (isUsable && call('onAppOpen', targetRoute)) return
    hasFailed = false
    pageUrl.value = loadingAddress(showBack)
  }

  function reloadPage(): void {
    hasFailed = false
    pageUrl.value = loadingAddress(showBack)
    call('showLoading')
    loadPage()
  }

  function restart(route = pageRoute): void {
    targetRoute = route
    reloadPage()
  }

  /** After a lapsed session the community names the page to return to. A retry names none and keeps the target. */
  function onReloadRequest(returnRoute?: string): void {
    // Several refused requests may each ask: the first one counts.
    if (returnRoute && !isLoadingAddress(pageUrl.value)) {
      targetRoute = Date.now() - lastReturnTime < LOGIN_LOOP_MS ? HOME : returnRoute
      lastReturnTime = Date.now()
    }
    reloadPage()
  }

  /** Only the loading page can show a failure. */
  function handleError(): void {
    hasFailed = true
    if (isLoadingAddress(pageUrl.value)) call('showFail')
    else pageUrl.value = loadingAddress(showBack)
  }

  /** Tells the document what happened before it was ready. */
  function onDocumentLoad(): void {
    hasArrived.value = true
    if (hasFailed) call('showFail')
    // On standby it prepares itself as if it showed.
    if (lastShowTime && !page.isVisible) call('onPageHide')
  }

  /** Lets the document handle back, or goes back in the frame's history. Returns false if neither is possible. */
  function goBackInside(): boolean {
    if (call('onAppBack')) return true
    if (!view.value?.canGoBack()) return false
    view.value.back()
    return true
  }

  function onSwipe(): void {
    if (!goBackInside()) back().catch(() => {})
  }

  const logIn = () => void UserUtil.isLogin(true)

  onReady(() => {
    targetRoute = pageRoute = takeRoute() ?? HOME
    logIn()
    loadPage()
    if (standby) endStandby()
  })
  onShow(() => {
    call('onPageShow')
    const isStale = lastShowTime > 0 && Date.now() - lastShowTime > STALE_AFTER_MS
    const route = lastShowTime > 0 ? takeRoute() : undefined
    lastShowTime = Date.now()
    if (isStale || route || (state.value === 'guest' && UserUtil.isLogin())) restart(route)
  })
  onHide(() => void call('onPageHide'))
  onBackRequest((by) => by === 'program' || !goBackInside())
  onTabTap(() => {
    const isDouble = Date.now() - lastTapTime < DOUBLE_TAP_MS
    lastTapTime = isDouble ? 0 : Date.now()
    if (isDouble) restart()
  })
  onReconnect(() => {
    // On standby it must not log in before it is opened.
    if (lastShowTime && (hasFailed || state.value === 'lost')) reloadPage()
  })
  onUnload(() => (unloaded = true))

  return {
    pageUrl,
    state,
    hasArrived,
    reloadPage,
    logIn,
    handlePostMessage: createBridge({ call, reloadPage: onReloadRequest }),
    onDocumentLoad,
    onDocumentLost: () => (state.value = 'lost'),
    onSwipe,
  }
}
