import { bus } from '@/kit/bus'
import type { CommentRow } from './model'

declare module '@/kit/bus' {
  interface BusEvents {
    commentChanged: [id: string, fields: Partial<CommentRow>]
  }
}

/** Writes fields into a comment, and into its copies in every open list. */
export function changeComment(comment: CommentRow, fields: Partial<CommentRow>): void {
  Object.assign(comment, fields)
  bus.emit('commentChanged', comment.id, fields)
}

/** Keeps comments in step with the likes and replies made in other lists. */
export function useCommentChanges(comments: () => CommentRow[]): void {
  bus.on('commentChanged', (id, fields) => {
    for (const comment of comments()) if (comment.id === id) Object.assign(comment, fields)
  })
}
