/*
 * Maps the two place routes to lazily imported components and adds their type to `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

const pages = definePages({
  'choose-location': () => import('./ChoosePlacePage.vue'),
  'open-location': () => import('./PlacePage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    places: typeof pages
  }
}
