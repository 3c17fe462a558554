import { getChannelDataList, indexInfo, type PageIndexInfo } from '@/community/api/home'
import { preloadBanners } from './adverts/banners'
import { kindOf } from './model'

let guestIndex: PageIndexInfo | undefined

/** Call ahead of a login. A member's first tab is usually a guest's, and knowing it saves a round trip afterwards. */
export async function guessFirstTab(): Promise<void> {
  guestIndex = await indexInfo().catch(() => undefined)
}

/** Requests what the first tab shows, so that it travels while the page is being built. The page reports failures. */
export function preloadHome(): void {
  void Promise.allSettled([guestIndex && loadFirstTab(guestIndex), indexInfo().then(loadFirstTab)])
}

async function loadFirstTab({ channel_list: [first] }: PageIndexInfo): Promise<void> {
  if (!first || !['home', 'channel'].includes(kindOf(first))) return
  await Promise.all([
    getChannelDataList({ channel_id: first.id, page: 1 }),
    kindOf(first) === 'home' && preloadBanners(),
  ])
}
