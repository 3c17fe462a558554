import { alert } from '@/kit/feedback'
import { byAddress, getCurrentPages, type RouteOptions } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { goToAddress } from '@/kit/system'
import { t } from '@/kit/text'
import { withoutSecrets } from '../publicAddress'
import { type Route, switchTab } from '../routes'

export const HOME = '/pages/index/index'

export interface Destination extends RouteOptions {
  url: Route
}

/** Opens a page, or switches to it if it is a top-level page. Never rejects. */
export function routerTo({ url, query }: Destination): Promise<void> {
  return routerToAddress(pageUrl(url, query))
}

/** `routerTo` for an address that is only known at run time, which may also be a web address. */
export async function routerToAddress(address: string): Promise<void> {
  if (address.startsWith('http')) goToAddress(address)
  else await byAddress.open(address).catch(() => byAddress.switchTab(address).catch(() => {}))
}

/** The route of a page, by default the current one, with its query. */
export function getCurrentPageUrlWithArgs(page = getCurrentPages().at(-1)): string {
  const { route = '', options = {} } = page ?? {}
  return withoutSecrets(pageUrl(`/${route}`, options))
}

/** Tells the user that a feature is switched off, then goes to the home page. */
export async function getShowModal(): Promise<void> {
  await alert(t('place.maintenance'))
  await switchTab(HOME).catch(() => {})
}
