import { asRecord, asText } from '@/kit/data'
import { webStorage } from '@/kit/storage'
import { type ChannelEntry, getChannelDataList, indexInfo } from '@/community/api/home'
import { preloadBanners } from './adverts/banners'
import { HOME_CHANNEL, kindOf } from './model'

const FIRST_TAB_KEY = 'firstTab'

type Tab = Pick<ChannelEntry, 'id' | 'sign'>

/** Requests what the first tab shows, so that it travels while the page is being built. The page reports failures. */
export function preloadHome(): Promise<unknown> {
  const guess = guessFirstTab()
  return Promise.allSettled([
    loadTab(guess),
    indexInfo().then(({ channel_list: [first] }) => loadFirstTab(first)),
  ])
}

/** Waiting for the list of tabs would cost a round trip, and the first one is nearly always that of the last visit. */
function guessFirstTab(): Tab {
  const { id, sign } = asRecord(webStorage.get(FIRST_TAB_KEY))
  return { id: asText(id) || HOME_CHANNEL, sign: asText(sign) }
}

async function loadFirstTab(first?: Tab): Promise<void> {
  if (!first) return
  webStorage.set(FIRST_TAB_KEY, { id: first.id, sign: first.sign })
  await loadTab(first)
}

async function loadTab(tab: Tab): Promise<void> {
  const kind = kindOf(tab)
  if (kind !== 'home' && kind !== 'channel') return
  await Promise.all([
    getChannelDataList({ channel_id: tab.id, page: 1 }),
    kind === 'home' && preloadBanners(),
  ])
}
