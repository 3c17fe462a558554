import type { RankListEntry } from '@/community/api/rankings'

/** The back-end's ids. The four kinds of content are each ranked by their comments. */
export const Ranking = {
  posts: 1,
  videos: 2,
  shortPosts: 3,
  news: 4,
  topics: 5,
  popularity: 6,
  searches: 7,
  points: 8,
  signIns: 9,
} as const

export const PODIUM_PLACES = 3

const NARROW_STRIP_TABS = 3

export const isContentKind = ({ id }: RankListEntry): boolean => id >= Ranking.posts && id <= Ranking.news

/** How many kinds get a tab: only three if the site previews more posts than the top three. */
export const tabCountOf = (kinds: RankListEntry[]): number =>
  kinds.some(({ posts }) => posts.length > PODIUM_PLACES) ? NARROW_STRIP_TABS : kinds.length

/** A card of the ranking home. */
export interface Section {
  entry: RankListEntry
  /** The tabs of the card that the kinds of content share; `entry` is then the chosen kind. */
  kinds?: RankListEntry[]
}

const bySort = (one: RankListEntry, other: RankListEntry) => one.sort - other.sort

/** The cards in their order. The shared one takes the place of the chosen kind, and leads among equals. */
export function sectionsOf(entries: RankListEntry[], chosenId: number): Section[] {
  const kinds = entries.filter(isContentKind).sort(bySort)
  const chosen = kinds.find(({ id }) => id === chosenId) ?? kinds[0]
  const shared = chosen ? [{ entry: chosen, kinds: kinds.slice(0, tabCountOf(kinds)) }] : []
  const others = entries.filter((entry) => !isContentKind(entry)).map((entry) => ({ entry }))
  return [...shared, ...others].sort((one, other) => bySort(one.entry, other.entry))
}
