import type { AdGap } from '@/community/api/adverts'
import type { ChannelEntry, FollowedUser } from '@/community/api/home'
import type { PostListEntry } from '@/community/api/records/post'
import { isVideo } from '@/community/ui/post/postKinds'

export type TabKind = 'follow' | 'home' | 'boards' | 'topics' | 'city' | 'live' | 'channel'

const OWN_FEEDS: Record<string, TabKind> = { 1: 'follow', 3: 'boards', 4: 'topics' }
export const HOME_CHANNEL = '2'
const SPECIAL_CHANNELS: Record<string, TabKind> = { [HOME_CHANNEL]: 'home', 6: 'city' }
/** A recommendation is new unless it is among this many rows at the top. */
const SEEN_ROWS = 10
const MAX_FOLLOWED_SHOWN = 10

export function kindOf({ id, sign }: Pick<ChannelEntry, 'id' | 'sign'>): TabKind {
  return OWN_FEEDS[id] ?? (sign === 'weixinzhibo' ? 'live' : SPECIAL_CHANNELS[id]) ?? 'channel'
}

/** Cards are placed before their pictures load, so a picture needs a known size. */
export const fitsWaterfall = (post: PostListEntry): boolean =>
  isVideo(post) || Boolean(post.image[0]?.width && post.image[0].height)

/** New recommendations go on top of a waterfall, and replace a plain list. Without any, the rows stay. */
export function withRecommended(
  rows: PostListEntry[],
  recommended: PostListEntry[],
  isWaterfall: boolean,
): PostListEntry[] {
  const seen = rows.slice(0, SEEN_ROWS).map(({ id }) => id)
  const unseen = recommended.filter(({ id }) => !seen.includes(id))
  return isWaterfall || !unseen.length ? [...unseen, ...rows] : unseen
}

export const drawAdGap = ({ min, max }: AdGap): number => Math.floor(min + Math.random() * (max - min))

/** Whether an advert follows the row at this index. The first row never has one. */
export const hasAdAfter = (index: number, gap: number): boolean =>
  index > 0 && (gap <= 0 || index % gap === 0)

/** Those with new posts come first. */
export const shownFollowed = (users: FollowedUser[]): FollowedUser[] =>
  [...users]
    .sort((one, other) => Number(other.exist_new_thread) - Number(one.exist_new_thread))
    .slice(0, MAX_FOLLOWED_SHOWN)
