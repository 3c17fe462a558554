/*
 * Holds the rows of mentions and of notices in one member-bound ref each, both starting empty.
 */
import type { AtMessage, NoticeMessage } from '@/community/api/messages'
import { memberRef } from '@/community/store'

export const mentionCache = memberRef<{ rows: AtMessage[] }>(() => ({ rows: [] }))
export const officialCache = memberRef<{ rows: NoticeMessage[] }>(() => ({ rows: [] }))
