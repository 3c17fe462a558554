import { bus } from '@/kit/bus'
import type { LoadedRecord } from '@/kit/state'
import type { PostDetail } from '@/community/api/records/post'
import { statusOf, useRowChanges } from '@/community/core/pagedList'
import { updateActivity } from '@/community/ui/post/postChanges'
import { isActivity, postOfActivity } from './model'

/** Keeps the page of an activity in step with what happens to it there and anywhere else. */
export function useActivityChanges(
  record: Pick<LoadedRecord<PostDetail | null>, 'data' | 'isLoading'>,
): void {
  const change = useRowChanges(() => statusOf(record))
  bus.on('activityChanged', (id, fields) =>
    change(() => {
      const { data: shown } = record
      if (!shown || !isActivity(shown) || shown.event.id !== id) return
      updateActivity(shown.event, fields)
      Object.assign(shown, postOfActivity(shown.event))
    }),
  )
}
