import { t } from '@/kit/text'
import { unitAfter } from '@/community/core/format'
import { useAccount, useInit, useSession } from '@/community/store'

// Components below a page don't read the stores. They learn about the viewer and the site from here.

export const isMember = (): boolean => useSession().hasLogin

/** The member's uid, or "" for a guest. */
export const viewerId = (): string => useSession().userInfo.uid

export function isViewer(uid?: number | string): boolean {
  const { hasLogin, userInfo } = useSession()
  return hasLogin && String(uid) === userInfo.uid
}

/** The avatar of members who haven't set one. */
export const defaultAvatar = (): string => useInit().config.default_avatar

const REGION_HIDDEN = 2

/** Whether authors' regions show. */
export const isRegionShown = (): boolean => useInit().config.ip_show !== REGION_HIDDEN

/** Reviews and discussions show regions only where the site asks for it. */
export const isShowIP = (): boolean => useInit().config.ip_show === 1

/** Whether the site has switched the feature on. */
export const hasFeature = (feature: string): boolean => useInit().getHaveEmpower(feature)

export const tokenName = (): string => useInit().config.token_name

/** Where the mall can be called. */
export const shopPhone = (): string => useInit().config.shop_phone

export const siteName = (): string => useInit().config.website_name

/** The site's word for a thing. The usual one has a text of its own wherever it stands, as in "post" and "Posts". */
export const wordOr = (word: string, usual: string, key: string) => (word && word !== usual ? word : t(key))

/** What the site calls a board and a moderator. */
export const boardWord = (): string => wordOr(useInit().config.community.forum_name, '版块', 'word.board')
export const moderatorWord = (): string =>
  wordOr(useInit().config.community.user_name, '版主', 'word.moderator')

/** "200积分", in English "200 points". */
export const pointsText = (count: number | string, name: string): string =>
  t('word.pointsAmount', { count, name: unitAfter(count, name) })

/** The code that credits a shared link to the viewer. */
export const viewerShareCode = (): string => useAccount().shareCode

/** Whether the site sells memberships, and so shows member prices. */
export const hasMembership = (): boolean => useInit().config.membership_is_open

/** Whether goods are priced by plans of money and points. */
export const hasPricePlans = (): boolean => useInit().config.group_payment_is_open
