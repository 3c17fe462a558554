import { lazyPopup } from '@/kit/pages'
import type { PostListEntry } from '@/community/api/records/post'

/** Each new request opens its sheet, also for the same post. */
export interface SheetRequest {
  sheet: 'brief' | 'management' | 'share'
  post: PostListEntry
}

export const loadSheets = () => import('./manage/PostSheets.vue')

/** The sheets of a list's rows. Their code is no part of the first screen. */
export const PostSheets = lazyPopup(loadSheets)
