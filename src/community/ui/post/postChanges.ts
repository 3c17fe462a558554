import { bus } from '@/kit/bus'
import type { PagedList } from '@/kit/lists'
import type { ActivityEvent } from '@/community/api/records/event'
import type { PostAuthor } from '@/community/api/records/member'
import type { PostListEntry } from '@/community/api/records/post'
import { recount } from '@/community/core/format'
import { afterRefusedTap, useRowChanges } from '@/community/core/pagedList'

declare module '@/kit/bus' {
  interface BusEvents {
    /** A member's new name or picture. What they have written anonymously shows neither. */
    authorChanged: [uid: string, fields: Partial<PostAuthor>]
    /** The back-end has refused to like or collect an activity, which may have been deleted. */
    activityRefused: [id: string]
  }
}

function updatePost(post: PostListEntry, fields: Partial<PostListEntry>): void {
  Object.assign(post, {
    support_count: recount(post.support_count, post.is_support, fields.is_support),
    collect_count: recount(post.collect_count, post.is_collect, fields.is_collect),
    ...fields,
  })
}

export function updateActivity(event: ActivityEvent, fields: Partial<ActivityEvent>): void {
  Object.assign(event, {
    support: recount(event.support, event.is_support, fields.is_support),
    collect: recount(event.collect, event.is_collect, fields.is_collect),
    enroll_reality_count: recount(event.enroll_reality_count, event.is_enroll, fields.is_enroll),
    ...fields,
  })
}

/** In a list, an activity has its comments counted like any other post. */
function updateActivityPost(post: PostListEntry, fields: Partial<ActivityEvent>): void {
  updateActivity(post.event, fields)
  post.reply_count = fields.reply ?? post.reply_count
}

// Taps show at once, in the record that was tapped and in its copies. Any other change shows once the back-end has made
// it: the operations in `api/` announce it.

export function tapPost(post: PostListEntry, fields: Partial<PostListEntry>): void {
  updatePost(post, fields)
  bus.emit('postChanged', post.id, fields)
}

export function tapActivity(event: ActivityEvent, fields: Partial<ActivityEvent>): void {
  updateActivity(event, fields)
  bus.emit('activityChanged', event.id, fields)
}

export function setFollowed({ user }: PostListEntry, isOn: boolean): void {
  user.is_follow = isOn
}

/** For the `catch` of an activity's change: lists find out whether it is still there. */
export const checkActivity = (id: string) => afterRefusedTap(() => bus.emit('activityRefused', id))

export type PostUpdate = (post: PostListEntry) => void

/** Hands over what happens to posts anywhere, as an update that leaves all other posts alone. */
export function onPostUpdate(apply: (update: PostUpdate) => void): void {
  bus.on('postChanged', (id, fields) => apply((post) => post.id === id && updatePost(post, fields)))
  bus.on('activityChanged', (id, fields) =>
    apply((post) => post.event.id === id && updateActivityPost(post, fields)),
  )
  bus.on('authorChanged', (uid, fields) =>
    apply(({ user, nameless_id }) => !nameless_id && user.uid === uid && Object.assign(user, fields)),
  )
  bus.on('followChanged', (uid, isOn) => apply((post) => post.user.uid === uid && setFollowed(post, isOn)))
}

type Posts = Pick<PagedList<PostListEntry>, 'rows'> & Partial<Pick<PagedList<PostListEntry>, 'status'>>

/** Keeps rows in step with what happens to their posts anywhere else. */
export function usePostChanges(list: () => Posts): void {
  const change = useRowChanges(() => list().status)
  onPostUpdate((update) => change(() => list().rows.forEach(update)))
  bus.on('postRemoved', (id) => change(() => (list().rows = list().rows.filter((post) => post.id !== id))))
}
