import { bus } from '@/kit/bus'
import type { ActivityEvent } from '@/community/api/records/event'
import type { PostAuthor } from '@/community/api/records/member'
import type { PostListEntry } from '@/community/api/records/post'
import { recount } from '@/community/core/format'

declare module '@/kit/bus' {
  interface BusEvents {
    authorChanged: [uid: string, fields: Partial<PostAuthor>]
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

/** Keeps rows in step with what happens to their posts anywhere else. */
export function usePostChanges(list: () => { rows: PostListEntry[] }): void {
  bus.on('postChanged', (id, fields) => {
    for (const post of list().rows) if (post.id === id) updatePost(post, fields)
  })
  bus.on('postRemoved', (id) => {
    list().rows = list().rows.filter((post) => post.id !== id)
  })
  bus.on('activityChanged', (id, fields) => {
    for (const { event } of list().rows) if (event.id === id) updateActivity(event, fields)
  })
  bus.on('authorChanged', (uid, fields) => {
    for (const { user } of list().rows) if (user.uid === uid) Object.assign(user, fields)
  })
  bus.on('followChanged', (uid, isOn) => {
    for (const post of list().rows) if (post.user.uid === uid) setFollowed(post, isOn)
  })
}
