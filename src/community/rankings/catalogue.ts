/*
 * Ties the numeric ids of rankings to their titles, pictures and pages, and opens them. Several
 * ids share one heading object, which tells the page but not the tab; for the comment rankings the
 * id therefore travels along as `type`. The names of the content kinds are read from the site's
 * settings at each call.
 */
import coin from 'emoji:coin'
import fire from 'emoji:fire'
import hashtag from 'emoji:keycap-hashtag'
import magnifier from 'emoji:magnifying-glass-tilted-left'
import heart from 'emoji:sparkling-heart'
import calendar from 'emoji:spiral-calendar'
import { routerTo } from '@/community/core/navigation'
import { open, type Route } from '@/community/core/routes'
import { useInit } from '@/community/store'
import { wordOr } from '@/community/ui/viewer'
import { Ranking } from './model'

/** How a ranking is titled, on its card and on its page. */
export interface Heading {
  /** A text key. */
  title: string
  picture: string
  route: Route
}

/**
 * `satisfies` checks each entry but keeps the exact keys, so a misspelt one fails to compile.
 */
export const headings = {
  comments: { title: 'rankings.comments', picture: fire, route: '/packageA/ranking/forum' },
  topics: { title: 'rankings.topics', picture: hashtag, route: '/packageA/ranking/topic' },
  popularity: { title: 'rankings.popularity', picture: heart, route: '/packageA/ranking/popular' },
  searches: { title: 'rankings.searches', picture: magnifier, route: '/packageA/ranking/search' },
  points: { title: 'rankings.points', picture: coin, route: '/packageA/ranking/score' },
  signIns: { title: 'rankings.signIns', picture: calendar, route: '/packageA/ranking/sign' },
} satisfies Record<string, Heading>

const { comments, topics, popularity, searches, points, signIns } = headings
/** From id 1 on. The sign-in ranking has an id for each of its tabs. */
const byId = [
  comments,
  comments,
  comments,
  comments,
  topics,
  popularity,
  searches,
  points,
  signIns,
  signIns,
  signIns,
]

/**
 * Ids count from 1 and the array from 0: id 5 reads index 4, the topics. Ids 0 and 12 fall outside
 * and give `undefined`.
 */
export const headingOf = (id: number): Heading | undefined => byId[id - 1]

export async function openRanking(id: number): Promise<void> {
  const heading = headingOf(id)
  // Compares identity, which works because ids 1 to 4 hold the very same object; a copy in `byId`
  // would lose the `type`. An unknown id opens nothing.
  if (heading) await routerTo({ url: heading.route, query: heading === comments ? { type: id } : {} })
}

export const openSearch = (key: string) => open('/packageA/search/search-result', { query: { key } })

/** What the site calls a kind of content. */
export function kindName(id: number): string {
  const { com_thread_name, video_name, weibo_name, news_name } = useInit().config.community
  if (id === Ranking.posts) return wordOr(com_thread_name, '帖子', 'rankings.posts')
  if (id === Ranking.videos) return wordOr(video_name, '视频', 'rankings.videos')
  if (id === Ranking.shortPosts) return wordOr(weibo_name, '动态', 'rankings.shortPosts')
  // Any other id ends here too, not just that of news, so callers should pass only the id of a
  // content kind.
  return wordOr(news_name, '资讯', 'rankings.news')
}
