import { confirm } from '@/kit/feedback'
import { t } from '@/kit/text'
import { webAddress } from '@/kit/webAddress'
import { configDeployAddress } from '@/community/core/appConfig'
import { isLoginPage } from '@/community/core/login'
import { HOME, routerToAddress } from '@/community/core/navigation'
import type { Route } from '@/community/core/routes'
import { useInit } from '@/community/store'
import { openWebPage } from './links'

/** A plain route with an optional query: no dots, backslashes or doubled slashes that could resolve to something else. */
const ROUTE = /^(\/[\w-]+)+(\?|$)/
/** It shows whatever site its query names, and would get a link past the warning. */
const WEB_VIEW_PAGE: Route = '/user/sign-in/webview'
/** Parameters for a visitor's first load: invitations, and the environment, which empties the storage on a reload. */
const LAUNCH_PARAMETERS = /&(h5guide|code)=[^&]*|\bAPP_(ENV|LANG)=[^&]*/g

/** The route behind the "#" of an address on our own host. The community's bare address is that of its home page. */
function routeIn(address: string): string | undefined {
  if (address.replace(/(\/#)?\/?$/, '/#/') === configDeployAddress) return HOME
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
