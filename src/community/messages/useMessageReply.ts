import { useCommentInput } from '@/community/comments'

/** A comment that a message has brought, with what a reply to it needs. */
export interface Answerable {
  post: {
    id: string
    type: number
    is_support_reply_nameless: boolean
    nameless_id: string
    is_me?: boolean
  }
  author_uid: string
  nickname: string
  own_post_id: string
  /** The comment that it stands under. */
  post_id: string
  /** Set when the comment is itself a reply. */
  post_content?: object | boolean
}

/** The reply bar of the message pages. */
export function useMessageReply(onSent: () => unknown = () => {}) {
  const input = useCommentInput({ onSent })

  function replyTo({ post, author_uid, nickname, own_post_id, post_id, post_content }: Answerable): void {
    if (!input.isFree()) return
    const floorId = (post_content && post_id) || own_post_id
    input.open({
      post,
      uid: author_uid,
      nickname,
      floorId,
      commentId: own_post_id,
      isFollowUp: floorId !== own_post_id,
    })
  }

  return { input, replyTo }
}
