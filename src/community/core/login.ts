import { bus } from '@/kit/bus'
import { asNumber, asRecord, asText } from '@/kit/data'
import { getCurrentPages, type PageView } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { goToAddress } from '@/kit/system'
import { host } from '@/kit/webview'
import { postToPhone } from '@/kit/webview/bridge'
import { loginPage } from './appConfig'
import { expectReturn } from './expectReturn'
import { getCurrentPageUrlWithArgs } from './navigation'
import { publicAddress } from './publicAddress'
import { open, relaunch, type SubRoute } from './routes'

/** Whether the address leads to a page that starts, ends or continues a login. The profile is also edited later. */
export function isLoginPage(url: string): boolean {
  return /^\/(user\/login-reg\/(?!perfect-userinfo)|pages\/auto-login\/|pages\/index\/logging)/.test(url)
}

/** Whether the visitor is where a login begins: by code, by password or with one tap, as the site offers it. */
const isAtLogin = (): boolean =>
  /^\/user\/login-reg\/(ophonelogin|adminlogin|login-reg)\b/.test(getCurrentPageUrlWithArgs())

const STARTED = 'loginStarted'
/** Whoever comes back later has given that login up, and follows somebody's link. */
const LOGIN_LIMIT_MS = 10 * 60_000
type LoginService = 'wechat' | 'wecom' | 'platform'

/** Goes to another service's login page, which leads back here. `uid` names the member whose account it will be linked to. */
export function leaveForLogin(service: LoginService, address: string, uid = ''): void {
  webStorage.set(STARTED, { service, uid, time: Date.now() })
  expectReturn()
  goToAddress(address)
}

/**
 * Whether the login has just begun in this browser, for this member. Counts once. Without it, a foreign link could log the
 * visitor into the account of whoever made the link, or let that person into the visitor's.
 */
export function takeLoginStart(service: LoginService, uid = ''): boolean {
  const started = asRecord(webStorage.get(STARTED))
  if (started.service !== service || asText(started.uid) !== uid) return false
  webStorage.remove(STARTED)
  return Date.now() - asNumber(started.time) < LOGIN_LIMIT_MS
}

/** The uppermost page that is open to guests, as it was when the login was asked for. */
let guestPage = ''
/** The pages themselves, since some need a member only for what their address asks for. */
const memberPages = new WeakSet<object>()
const currentPage = () => getCurrentPages().at(-1)

/** For the setup of a page that asks for a member by itself: it would ask whoever gives up the login again. */
export function markMemberPage(): void {
  const page = currentPage()
  if (page) memberPages.add(page)
}

/** The token of the session for which the login has opened. Undefined again once a page is tapped or pulled down. */
let offeredTo: string | undefined
const currentToken = () => asText(webStorage.get('token'))

addEventListener(
  'click',
  () => {
    if (!isLoginPage(getCurrentPageUrlWithArgs())) offeredTo = undefined
  },
  true,
)

bus.on('pulledDown', () => (offeredTo = undefined))

/** Whether somebody has just left the login as it was. A load that fails on the page below must not lead back to it. */
export const hasLeftLogin = (): boolean => offeredTo === currentToken()

/** Remembers the page to return to after the login. */
export function rememberPage(): void {
  const page = getCurrentPageUrlWithArgs()
  if (isLoginPage(page)) return
  webStorage.set('loginRedirectUrl', page)
  const isForGuests = (open: PageView) => !memberPages.has(open) && !isLoginPage(`/${open.route}`)
  const guest = getCurrentPages().findLast(isForGuests)
  guestPage = guest ? getCurrentPageUrlWithArgs(guest) : ''
}

/** Where somebody goes on who gives up the login, or "" if only the home page is left. Counts once. */
export function takeGuestPage(): string {
  const page = webStorage.get('loginRedirectUrl') ? guestPage : ''
  guestPage = ''
  return page
}

/** The phone logs its rider in again and reopens the community on this page. */
export function reopenByPhone(): void {
  const page = getCurrentPageUrlWithArgs()
  postToPhone({ action: 'reloadPage', pageRoute: isLoginPage(page) ? undefined : page })
}

/** The document's address names the page as it was opened, without what has been chosen on it since. */
function addressWithChoice(): string {
  const address = publicAddress()
  return currentPage() ? address.replace(/#.*/, () => `#${getCurrentPageUrlWithArgs()}`) : address
}

/** Opens the login page, or hands the login to the platform that the community is embedded in. */
export function navToLoginUrl(reLaunch = false, url: SubRoute = loginPage): void {
  const isDocked = Boolean(webStorage.get('thirdPartyAccessSwitch'))
  const platform = asText(webStorage.get('thirdPartyLoginUrl'))
  if (isDocked && platform) {
    leaveForLogin('platform', `${platform}?dbredirect=${encodeURIComponent(addressWithChoice())}`)
  } else if (isDocked && host.isPhone()) {
    reopenByPhone()
  } else if (!isAtLogin()) {
    // Several requests may be refused at once; the login page opens only once.
    rememberPage()
    offeredTo = currentToken()
    void (reLaunch ? relaunch(url) : open(url)).catch(() => {})
  }
}
