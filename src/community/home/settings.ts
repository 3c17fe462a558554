import { webStorage } from '@/kit/storage'
import { type InitConfig, useInit } from '@/community/store'

export const siteConfig = (): InitConfig => useInit().config

/** Until the settings have come, notices that a page brings are taken for wanted. */
export const wantsNotices = (): boolean =>
  !useInit().isLoaded || Boolean(siteConfig().community.official_news)

/** The member's switch in the settings; it is on until they turn it off. */
export const wantsRecommendations = (): boolean => webStorage.get('userRecommendOpen') !== false
