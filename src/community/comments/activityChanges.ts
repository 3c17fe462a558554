import { bus } from '@/kit/bus'
import type { PostDetail } from '@/community/api/records/post'
import { updateActivity } from '@/community/ui/post/postChanges'
import { isActivity, postOfActivity } from './model'

/** Keeps the page of an activity in step with what happens to it there and anywhere else. */
export function useActivityChanges(post: () => PostDetail | null | undefined): void {
  bus.on('activityChanged', (id, fields) => {
    const shown = post()
    if (!shown || !isActivity(shown) || shown.event.id !== id) return
    updateActivity(shown.event, fields)
    Object.assign(shown, postOfActivity(shown.event))
  })
}
