import { useInit, useSession } from '@/community/store'
import { type CommentedPost, isQuestion } from './model'

export const maxCommentLength = (): number => useInit().config.thread_post_count

export const takesPictures = (): boolean => useInit().config.open_post

export const replyTips = (): string => useInit().config.community.reply_tips

export const viewerAvatar = (): string => useSession().userInfo.avatar_256

export const allowsAnonymity = (post: CommentedPost): boolean =>
  post.is_support_reply_nameless && !isQuestion(post) && useInit().getHaveEmpower('nameless_name')
