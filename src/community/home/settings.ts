import { webStorage } from '@/kit/storage'
import { type InitConfig, useInit } from '@/community/store'

export const siteConfig = (): InitConfig => useInit().config

/** The member's switch in the settings; it is on until they turn it off. */
export const wantsRecommendations = (): boolean => webStorage.get('userRecommendOpen') !== false
