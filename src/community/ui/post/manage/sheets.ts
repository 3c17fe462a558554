import { lazyView } from '@/kit/pages'
import type { PostListEntry } from '@/community/api/records/post'

/** Each new request opens its sheet, also for the same post. */
export interface SheetRequest {
  sheet: 'brief' | 'management' | 'share'
  post: PostListEntry
}

/** The sheets of a list's rows. Their code loads with the first request. */
export const PostSheets = lazyView(() => import('./PostSheets.vue'))
