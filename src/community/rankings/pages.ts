/*
 * Gives each ranking page its path and a function that imports it when called, so that its code
 * can load separately.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'packageA/ranking/index': () => import('./home/RankingHomePage.vue'),
  'packageA/ranking/forum': () => import('./posts/HotCommentPage.vue'),
  'packageA/ranking/popular': () => import('./members/PopularityPage.vue'),
  'packageA/ranking/score': () => import('./members/PointsRankingPage.vue'),
  'packageA/ranking/sign': () => import('./members/SignInRankingPage.vue'),
  'packageA/ranking/search': () => import('./SearchRankingPage.vue'),
  'packageA/ranking/topic': () => import('./TopicRankingPage.vue'),
})
export default pages

/**
 * Merges these pages into the shared interface by declaration merging, so the key must not clash
 * with another feature's.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    rankings: typeof pages
  }
}
