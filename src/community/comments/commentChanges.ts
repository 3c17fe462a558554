import { bus } from '@/kit/bus'
import { recount } from '@/community/core/format'
import { type RowSource, useRowChanges } from '@/community/core/pagedList'
import type { CommentRow } from './model'

function update(comment: CommentRow, fields: Partial<CommentRow>): void {
  const support_count = recount(comment.support_count, comment.is_support, fields.is_support)
  Object.assign(comment, { support_count, ...fields })
}

/** Shows a tap at once, in the comment and in its copies. */
export function tapComment(comment: CommentRow, fields: Partial<CommentRow>): void {
  update(comment, fields)
  bus.emit('commentChanged', comment.id, fields)
}

/** Keeps comments in step with the likes and replies made anywhere else, and with their writers' names and pictures. */
export function useCommentChanges(comments: () => CommentRow[], list: RowSource = {}): void {
  const change = useRowChanges(() => list.status)
  bus.on('commentChanged', (id, fields) =>
    change(() => {
      for (const comment of comments()) if (comment.id === id) update(comment, fields)
    }),
  )
  bus.on('authorChanged', (uid, fields) =>
    change(() => {
      for (const row of comments().flatMap((comment) => [comment, ...(comment.comment ?? [])]))
        for (const user of [!row.nameless_id && row.user, row.to_user])
          if (user && user.uid === uid) Object.assign(user, fields)
    }),
  )
}
