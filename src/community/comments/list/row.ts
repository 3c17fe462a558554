import { toast } from '@/kit/feedback'
import { quickTap } from '@/kit/state'
import { t } from '@/kit/text'
import { checkComment, getThreadReplyByPost } from '@/community/api/comments'
import { likeComment } from '@/community/api/posts'
import { displayName } from '@/community/ui/author/userNameDisplay'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { showPictures } from '@/community/ui/pictures/showPictures'
import { hasFeature } from '@/community/ui/viewer'
import { tapComment } from '../commentChanges'
import { type CommentedPost, type CommentRow, isByPostAuthor, isQuestion } from '../model'

export function userName({ user, nameless_id }: CommentRow): string {
  if (!user?.nickname) return t('comments.deletedUser')
  return nameless_id ? user.nickname : displayName({ user })
}

/** Where the back-end gives anonymous members no uid, nothing but their anonymity tells askers from answerers. */
const isByAsker = (reply: CommentRow, post: CommentedPost): boolean =>
  reply.user?.uid ? isByPostAuthor(reply, post) : Boolean(reply.nameless_id && post.nameless_id)

/** What stands before a reply's text: whom it answers, or under a question whether it asks or answers. */
export function replyPrefix(reply: CommentRow, post: CommentedPost): string {
  if (isQuestion(post)) return `${t(isByAsker(reply, post) ? 'comments.askMore' : 'comments.answerMore')}:`
  const user = reply.to_user
  if (!user?.nickname) return ''
  return `@${hasFeature('company_weixin') && user.uid ? displayName({ user }) : user.nickname}:`
}

export function previewPictures({ image_artwork_master: urls }: CommentRow, current = 0): void {
  showPictures({ urls, current })
}

export async function toggleLike(comment: CommentRow): Promise<void> {
  if (!judgeLoginRedirect()) return
  const response = await quickTap({
    key: `like:reply:${comment.id}`,
    isOn: comment.is_support,
    show: (isOn) => tapComment(comment, { is_support: isOn }),
    send: (isOn) => likeComment(comment.id, isOn).catch(checkComment(comment.id)),
    read: async () => {
      // For a reply, the answer may be the comment above it.
      const current = await getThreadReplyByPost({ post_id: comment.id })
      return current?.id === comment.id ? current.is_support : undefined
    },
    fits: ({ support_count }) => [undefined, comment.support_count].includes(support_count),
  })
  if (response?.info) toast(response.info)
}
