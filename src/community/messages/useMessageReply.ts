import { useCommentInput } from '@/community/comments'

/** A comment that a message has brought, with what a reply to it needs. */
export interface Answerable {
  post: { id: string; type: number; is_support_reply_nameless: boolean }
  author_uid: string
  nickname: string
  own_post_id: string
  /** The comment that it stands under. */
  post_id: string
  /** Present when the comment is itself a reply. */
  post_content?: object
}

/** The reply bar of the message pages. */
export function useMessageReply(onSent: () => unknown) {
  const input = useCommentInput({ onSent })
  let answeredId = ''

  function replyTo({ post, author_uid, nickname, own_post_id, post_id, post_content }: Answerable): void {
    if (!input.isFree()) return
    // Replies under one comment share a draft, but what was meant for one writer must not go to another.
    if (answeredId && answeredId !== own_post_id) input.draft.value = ''
    input.draft.imgList = []
    answeredId = own_post_id
    input.open({ post, uid: author_uid, nickname, floorId: (post_content && post_id) || own_post_id })
    input.draft.nameLess = false
  }

  return { input, replyTo }
}
