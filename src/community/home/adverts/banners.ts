import { withTimeout } from '@/kit/timeout'
import { getAdvertisingSpace } from '@/community/api/adverts'

export const BannerSpace = { upper: 1, lower: 2 }

const MAX_WAIT_MS = 500

/** Fills the cache of the home tab's banners, so that they don't push the posts down later. Never rejects. */
export async function preloadBanners(): Promise<void> {
  const loads = Object.values(BannerSpace).map((space) => getAdvertisingSpace(space))
  await withTimeout(Promise.all(loads), MAX_WAIT_MS).catch(() => {})
}
