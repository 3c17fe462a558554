import { failureText } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { loadPart } from '@/kit/loadPart'
import { pageUrl } from '@/kit/pageUrl'
import { byAddress } from '@/kit/pages'
import { goToAddress, openWindow } from '@/kit/system'
import { t } from '@/kit/text'
import { webAddress } from '@/kit/webAddress'
import { host } from '@/kit/webview'
import { callPhone } from '@/community/core/appBridge'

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

/**
 * Opens one of our pages or an http(s) address, or calls the number of a `tel:` link. For anything else it says that there
 * is no such page.
 */
export async function openLink({ url, title, target }: ArrangedLink): Promise<void> {
  if (!url) return
  if (isMiniProgramLink(url)) return toast(t('link.miniProgram'))
  if (/^https?:/i.test(url)) {
    return target === 'blank' && !host.isPhone() ? void openWindow(url) : openWebPage(url, title)
  }
  const [, number] = /^tel:(.+)/i.exec(url) ?? []
  const opened = number
    ? loadPart(() => import('@/kit/devices/otherApps')).then(({ makePhoneCall }) => makePhoneCall(number))
    : byAddress.open(url).catch(() => byAddress.switchTab(url))
  await opened.catch((reason) => toast(failureText(reason)))
}
