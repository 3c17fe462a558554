import { getChannelDataList, indexInfo } from '@/community/api/home'
import { preloadBanners } from './adverts/banners'
import { kindOf } from './model'

/** Requests what the first tab shows, so that it travels while the page is being built. The page reports failures. */
export function preloadHome(): void {
  loadFirstTab().catch(() => {})
}

async function loadFirstTab(): Promise<void> {
  const [first] = (await indexInfo()).channel_list
  if (!first || !['home', 'channel'].includes(kindOf(first))) return
  await Promise.all([
    getChannelDataList({ channel_id: first.id, page: 1 }),
    kindOf(first) === 'home' && preloadBanners(),
  ])
}
