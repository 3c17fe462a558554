/*
 * Holds the comment whose popup is open, its replies and the input for answering them. Opening it
 * loads the replies of that comment, and a sent answer loads them again. Likes, new names and
 * removals from elsewhere are carried into the same rows.
 */
import { reactive, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { getPostReply } from '@/community/api/comments'
import type { CommentRecord } from '@/community/api/records/comment'
import { useRows } from '@/community/core/pagedList'
import { useCommentChanges } from '../commentChanges'
import { useCommentInput } from '../input/useCommentInput'
import { type CommentedPost, type CommentRow, takesComments } from '../model'

export type Floor = ReturnType<typeof useFloor>

/** The state of the popup that shows a comment with all its replies. */
export function useFloor(post: () => CommentedPost) {
  const isOpen = ref(false)
  const comment = ref<CommentRecord>()
  // The id is read at the time of the request, so `open` must set `comment` before it restarts the
  // list.
  const replies = useRows(({ page }) => getPostReply({ reply_id: comment.value?.id ?? '', page }))
  const input = useCommentInput({ isInFloor: true, onSent: () => replies.reload() })

  function open(floor: CommentRecord): void {
    comment.value = floor
    isOpen.value = true
    void replies.restart()
  }

  function reply({ id, author_uid, user }: CommentRow): void {
    if (!takesComments(post())) return toast(t('comments.closed'))
    // The popup's own comment is the floor of every answer. With floor 5, answering reply 6 is a
    // follow-up, while answering 5 itself is not.
    const floorId = comment.value?.id
    input.open({
      post: post(),
      uid: author_uid,
      nickname: user?.nickname ?? '',
      floorId,
      commentId: id,
      isFollowUp: id !== floorId,
    })
  }

  // Takes any comment's id. The popup's own comment closes it, a loaded reply leaves the rows, and
  // an unknown id changes nothing.
  function remove(id: string): void {
    if (!isOpen.value) return
    if (id === comment.value?.id) return void (isOpen.value = false)
    if (!replies.rows.some((row) => row.id === id)) return
    replies.rows = replies.rows.filter((row) => row.id !== id)
    void replies.update()
  }

  // A function, so that a change finds the comment and rows of that moment. `replies` also goes
  // along as the source of the list's status.
  useCommentChanges(() => [...(comment.value ? [comment.value] : []), ...replies.rows], replies)

  return reactive({ isOpen, comment, replies, input, open, reply, remove })
}
