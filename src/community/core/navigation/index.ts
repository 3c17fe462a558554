import { alert } from '@/kit/feedback'
import { getCurrentPages, open, switchTab } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { goToAddress } from '@/kit/system'
import { t } from '@/kit/text'

// What needs the page stack only, so that the store can use it, too.

export const HOME = '/pages/index/index'

/** Opens a page, a top-level page or a web address. */
export async function routerTo({ url }: { url: string }): Promise<void> {
  if (url.startsWith('http')) goToAddress(url)
  else await open(url).catch(() => switchTab(url).catch(() => {}))
}

/** The current page's address: opened again, it leads to the same place. */
export function getCurrentPageUrlWithArgs(): string {
  const { route = '', options = {} } = getCurrentPages().at(-1) ?? {}
  return pageUrl(`/${route}`, options)
}

/** For what the back-end has switched off. */
export async function getShowModal(): Promise<void> {
  await alert(t('place.maintenance'))
  await switchTab(HOME).catch(() => {})
}
