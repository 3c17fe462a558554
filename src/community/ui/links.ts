import { failureText } from '@/kit/failure'
import { confirm, toast } from '@/kit/feedback'
import { pageUrl } from '@/kit/pageUrl'
import { byAddress } from '@/kit/pages'
import { goToAddress, openWindow } from '@/kit/system'
import { t } from '@/kit/text'
import { webAddress } from '@/kit/webAddress'
import { host } from '@/kit/webview'
import { callPhone } from '@/community/core/appBridge'
import { configDeployAddress } from '@/community/core/appConfig'
import { isLoginPage } from '@/community/core/login'
import { routerToAddress } from '@/community/core/navigation'
import type { Route } from '@/community/core/routes'
import { useInit } from '@/community/store'

/** Opens an external page. The phone app shows it in a separate page, so that the community keeps its state. */
export async function openWebPage(url: string, title = ''): Promise<void> {
  if (!webAddress(url)) return
  if (!host.isPhone()) return void goToAddress(url)
  const options = { url: pageUrl('/pages/webview/webview', { url, title }) }
  await callPhone({ method: 'navigateTo', options }).catch((reason) => toast(failureText(reason)))
}

/** A link configured in the back office, for an advert or a picture. */
export interface ArrangedLink {
  url: string
  title?: string
  /** "blank": a browser opens a web address in a new window. */
  target?: string
}

/** Links to mini programs have a `wxid` or `path` parameter. */
export const isMiniProgramLink = (url: string): boolean => /[?&](wxid|path)=/.test(url)

/** Opens one of our pages or an http(s) address. For anything else it says that there is no such page. */
export async function openLink({ url, title, target }: ArrangedLink): Promise<void> {
  if (!url) return
  if (isMiniProgramLink(url)) return toast(t('link.miniProgram'))
  if (/^https?:/i.test(url)) {
    return target === 'blank' && !host.isPhone() ? void openWindow(url) : openWebPage(url, title)
  }
  await byAddress
    .open(url)
    .catch(() => byAddress.switchTab(url))
    .catch((reason) => toast(failureText(reason)))
}

/** A plain route with an optional query: no dots, backslashes or doubled slashes that could resolve to something else. */
const ROUTE = /^(\/[\w-]+)+(\?|$)/
/** It shows whatever site its query names, and would get a link past the warning. */
const WEB_VIEW_PAGE: Route = '/user/sign-in/webview'
/** Parameters for a visitor's first load: invitations, and the environment, which empties the storage on a reload. */
const LAUNCH_PARAMETERS = /&(h5guide|code)=[^&]*|\bAPP_(ENV|LANG)=[^&]*/g

/** The route behind the "#" of an address on our own host. */
function routeIn(address: string): string | undefined {
  const url = new URL(address)
  const isOwnHost = [location.host, new URL(configDeployAddress).host].includes(url.host)
  return isOwnHost && url.hash ? url.hash.slice(1) : undefined
}

async function openPostRoute(url: string): Promise<void> {
  if (!ROUTE.test(url) || isLoginPage(url) || url.startsWith(WEB_VIEW_PAGE)) return
  await routerToAddress(url.replace(LAUNCH_PARAMETERS, ''))
}

/** Names the site without a user name and password: "https://www.official.com@evil.example/" leads to evil.example. */
export function linkWarning(address: string): string {
  const link = Object.assign(new URL(address), { username: '', password: '' })
  return t('link.warning', { link: link.href })
}

/**
 * Follows a link that a member wrote: to one of our pages, to a web page after a warning, or nowhere. Our own host gets
 * the warning too, because it also serves what members upload.
 */
export async function openPostLink(href: string): Promise<void> {
  if (/^\/(?!\/)/.test(href)) return openPostRoute(href)
  const address = webAddress(/^([a-z][a-z+.-]*:|\/)/i.test(href) ? href : `https://${href}`)
  if (!address) return
  const route = routeIn(address)
  if (route !== undefined) return openPostRoute(route)

  const isAllowed =
    useInit().config.url_link_white.includes(href) ||
    (await confirm({
      title: t('link.outside'),
      content: linkWarning(address),
      confirmText: t('link.goOn'),
    }))
  if (isAllowed) await openWebPage(address)
}
