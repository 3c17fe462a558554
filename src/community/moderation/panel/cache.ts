import type { ModeratedBoard } from '@/community/api/moderation'
import { memberRef } from '@/community/store'

/** The boards that the member moderates, as they were last loaded. */
export const mineCache = memberRef<{ mineForumList?: ModeratedBoard[] }>(() => ({}))
