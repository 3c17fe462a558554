import { alert } from '@/kit/feedback'
import { getCurrentPages, open, switchTab } from '@/kit/pages'
import { goToAddress } from '@/kit/system'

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
  const pairs = Object.entries(options).map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
  return `/${route}${pairs.length ? `?${pairs.join('&')}` : ''}`
}

/** For what the back-end has switched off. */
export async function getShowModal(): Promise<void> {
  await alert('系统功能正在维护中，请稍后使用，给您带来不便敬请谅解。')
  await switchTab(HOME).catch(() => {})
}
