import { failureText } from '@/kit/failure'
import { confirm, toast } from '@/kit/feedback'
import { open, switchTab } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { goToAddress, openWindow } from '@/kit/system'
import { t } from '@/kit/text'
import { webAddress } from '@/kit/webAddress'
import { host } from '@/kit/webview'
import { useInit } from '@/community/store'
import { callPhone } from '@/community/core/appBridge'
import { configDeployAddress } from '@/community/core/appConfig'

/** A page of another site. The phone shows it in a page of its own, so that the community stays as it is. */
export async function openWebPage(url: string, title = ''): Promise<void> {
  if (!webAddress(url)) return
  if (!host.isPhone()) return void goToAddress(url)
  const options = { url: pageUrl('/pages/webview/webview', { url, title }) }
  await callPhone({ method: 'navigateTo', options }).catch((reason) => toast(failureText(reason)))
}

/** Where the back office lets an advert or a picture lead. */
export interface ArrangedLink {
  url: string
  title?: string
  /** "blank": a window of its own, unless it is one of our pages. */
  target?: string
}

/** Links into mini programs name them, or a path in them. */
const MINI_PROGRAM = /[?&](wxid|path)=/

export async function openLink({ url, title, target }: ArrangedLink): Promise<void> {
  if (!url) return
  if (MINI_PROGRAM.test(url)) return toast(t('link.miniProgram'))
  if (/^https?:/i.test(url)) return openWebPage(url, title)
  try {
    await open(url).catch(() => switchTab(url))
  } catch {
    if (target === 'blank') openWindow(url)
    else goToAddress(url)
  }
}

/** Ours, behind the address that shared links begin with. */
function routeIn(address: string): string | undefined {
  if (!address.startsWith(configDeployAddress)) return undefined
  // What guides strangers into the app is of no use within it.
  return `/${address.slice(configDeployAddress.length).replace(/&(h5guide|code)=[^&]*/g, '')}`
}

/** A link that somebody has written into a post. Other sites open after a warning only. */
export async function openPostLink(href: string): Promise<void> {
  const isRoute = /^\/(?!\/)/.test(href)
  const address = webAddress(/^([a-z][a-z+.-]*:|\/)/i.test(href) ? href : `https://${href}`)
  const route = isRoute ? href : routeIn(address ?? '')
  if (route) return openLink({ url: route })
  if (!address) return

  const isOwn = new URL(address).host === new URL(configDeployAddress).host
  const isKnown = isOwn || useInit().config.url_link_white.includes(href)
  const isWanted =
    isKnown ||
    (await confirm({
      title: t('link.outside'),
      content: t('link.warning', { link: address }),
      confirmText: t('link.goOn'),
    }))
  if (isWanted) await openWebPage(address)
}
