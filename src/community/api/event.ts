import type { DataRecord } from '@/kit/data'
import { dataOf, http, infoOf, requestCache } from '@/community/core/http'
import type { Id } from './arguments'
import { announce, announced } from './changes'
import { readEvent, readSentFields } from './records/event'

// One activity, as posts show it.

/** Activities with an order. It is paid elsewhere, so the next reading tells whether the member is enrolled. */
export const ordered = new Set<string>()

export const getEvent = (id: Id) =>
  http.post('/agapi/event/get_event', { id }).then(
    dataOf((data) => {
      const event = readEvent(data)
      if (event.is_enroll && ordered.delete(event.id))
        announce('activityChanged', event.id, readSentFields(data))
      return event
    }),
  )

/** For an activity what `renewPost` is for a post. */
export async function renewActivity(id: Id, pick = (data: DataRecord) => data): Promise<void> {
  requestCache.forget(String(id))
  await http
    .post('/agapi/event/get_event', { id })
    .then(dataOf((data) => announce('activityChanged', String(id), readSentFields(pick(data)))))
    // The member's own lists keep their rows until they hear of a change.
    .catch(() => announce('activityChanged', String(id), {}))
}

export const renewReplyCount = (id: Id) => renewActivity(id, ({ reply }) => ({ reply }))

/** Adds an activity to the member's collection, or removes it. The back-end only toggles; `isOn` is what that leads to. */
export const collect = (id: string, isOn: boolean) =>
  announced(http.change('/agapi/event/collect', { id }, 'toggle').then(infoOf), 'activityChanged', id, {
    is_collect: isOn,
  })
