import { useInit, useSession } from '@/community/store'

// What shared parts need of the store, in their own words.

export const isMember = (): boolean => useSession().hasLogin

/** The member's uid, or "" for a guest. */
export const viewerId = (): string => useSession().userInfo.uid

export function isViewer(uid?: number | string): boolean {
  const { hasLogin, userInfo } = useSession()
  return hasLogin && String(uid) === userInfo.uid
}

/** The picture of members who have none. */
export const defaultAvatar = (): string => useInit().config.default_avatar

const HIDDEN = 2

/** Whether authors' regions show. */
export const isRegionShown = (): boolean => useInit().config.ip_show !== HIDDEN

export const tokenName = (): string => useInit().config.token_name

export const siteName = (): string => useInit().config.website_name
