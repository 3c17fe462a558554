import { alert } from '@/kit/feedback'
import { getCurrentPages, open, switchTab } from '@/kit/pages'
import { pageUrl } from '@/kit/pageUrl'
import { goToAddress } from '@/kit/system'
import { t } from '@/kit/text'

export const HOME = '/pages/index/index'

/** Opens a page, a top-level page or a web address. */
export async function routerTo({ url }: { url: string }): Promise<void> {
  if (url.startsWith('http')) goToAddress(url)
  else await open(url).catch(() => switchTab(url).catch(() => {}))
}

/** The current page's route with its query. */
export function getCurrentPageUrlWithArgs(): string {
  const { route = '', options = {} } = getCurrentPages().at(-1) ?? {}
  return pageUrl(`/${route}`, options)
}

/** Tells the user that a feature is switched off, then goes to the home page. */
export async function getShowModal(): Promise<void> {
  await alert(t('place.maintenance'))
  await switchTab(HOME).catch(() => {})
}
