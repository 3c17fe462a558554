import { reactive, ref } from 'vue'
import { getPostReply, getThreadReplyByPost } from '@/community/api/comments'
import type { CommentRecord } from '@/community/api/records/comment'
import { useRows } from '@/community/core/pagedList'
import { changeComment } from '../commentChanges'
import { useCommentInput } from '../input/useCommentInput'
import type { CommentedPost, CommentRow } from '../model'

export type Floor = ReturnType<typeof useFloor>

/** The state of the popup that shows a comment with all its replies. */
export function useFloor(post: () => CommentedPost, onReplied: () => void) {
  const isOpen = ref(false)
  const comment = ref<CommentRecord>()
  const replies = useRows(({ page }) => getPostReply({ reply_id: comment.value?.id ?? '', page }))
  const input = useCommentInput({
    isInFloor: true,
    onSent() {
      onReplied()
      reload()
    },
  })

  function open(floor: CommentRecord): void {
    comment.value = floor
    isOpen.value = true
    void replies.restart()
  }

  /** Also updates the comment's count and first replies in the lists behind the popup. */
  function reload(): void {
    const floor = comment.value
    if (!floor) return
    void replies.reload()
    getThreadReplyByPost({ post_id: floor.id }).then(
      (fresh) => fresh && changeComment(floor, fresh),
      () => {},
    )
  }

  function reply({ id, author_uid, user }: CommentRow): void {
    const floorId = comment.value?.id
    input.open({
      post: post(),
      uid: author_uid,
      nickname: user?.nickname ?? '',
      floorId,
      isFollowUp: id !== floorId,
    })
  }

  function remove(id: string): void {
    if (!isOpen.value) return
    if (id === comment.value?.id) return void (isOpen.value = false)
    replies.rows = replies.rows.filter((row) => row.id !== id)
    reload()
  }

  return reactive({ isOpen, comment, replies, input, open, reply, remove })
}
