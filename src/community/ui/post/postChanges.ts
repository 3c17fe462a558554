import { bus } from '@/kit/bus'
import type { PostListEntry } from '@/community/api/records/post'

declare module '@/kit/bus' {
  interface BusEvents {
    postChanged: [id: string, fields: Partial<PostListEntry>]
    postRemoved: [id: string]
  }
}

/** Writes fields into a post, and into its copies in every open list. */
export function changePost(post: Pick<PostListEntry, 'id'>, fields: Partial<PostListEntry>): void {
  Object.assign(post, fields)
  bus.emit('postChanged', post.id, fields)
}

/** Takes a deleted post out of every open list. */
export function announceRemoval(id: string): void {
  bus.emit('postRemoved', id)
}

export function setFollowed({ user }: PostListEntry, isOn: boolean): void {
  user.is_follow = isOn
}

/** Keeps rows in step with the likes, follows and deletions of all other lists and pages. */
export function usePostChanges(list: () => { rows: PostListEntry[] }): void {
  bus.on('postChanged', (id, fields) => {
    for (const post of list().rows) if (post.id === id) Object.assign(post, fields)
  })
  bus.on('postRemoved', (id) => {
    list().rows = list().rows.filter((post) => post.id !== id)
  })
  bus.on('followChanged', (uid, isOn) => {
    for (const post of list().rows) if (post.user.uid === uid) setFollowed(post, isOn)
  })
}
