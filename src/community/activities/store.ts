import { bus } from '@/kit/bus'
import type { EventCategory } from '@/community/api/events'
import type { ActivityEvent } from '@/community/api/records/event'
import { memberRef } from '@/community/store'

/** The category tree shows at once on the next visit, until the fresh one has come. */
export const activityCache = memberRef<{ activityEventList?: EventCategory[] }>(() => ({}))

export const myActivityCache = memberRef<{
  /** The site's phone number. */
  myActivityConfig?: string
  showMyCheck?: boolean
  /** The first page of the member's sign-ups. */
  myActivityList?: ActivityEvent[]
}>(() => ({}))

// A new record, since a list that is on its way would be kept in the old one.
for (const change of ['activityChanged', 'activityRefused'] as const)
  bus.on(change, () => (myActivityCache.value = { ...myActivityCache.value, myActivityList: undefined }))
