import { useInit, useSession } from '@/community/store'
import { type CommentedPost, isQuestion } from './model'

export const maxCommentLength = (): number => useInit().config.thread_post_count

export const takesPictures = (): boolean => useInit().config.open_post

export const replyTips = (): string => useInit().config.community.reply_tips

export const viewerAvatar = (): string => useSession().userInfo.avatar_256

/** Answers are signed. But what is said below them may be by an anonymous asker. */
export const allowsAnonymity = ({ post, floorId }: { post: CommentedPost; floorId?: string }): boolean =>
  post.is_support_reply_nameless &&
  (!isQuestion(post) || Boolean(floorId)) &&
  useInit().getHaveEmpower('nameless_name')
