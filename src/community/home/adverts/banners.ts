import { getAdvertisingSpace } from '@/community/api/adverts'

export const BannerSpace = { upper: 1, lower: 2 }

/** Fills the cache of the home tab's banners. */
export const preloadBanners = (): Promise<unknown> =>
  Promise.all(Object.values(BannerSpace).map((space) => getAdvertisingSpace(space)))
