import type { MentioningComment } from '@/community/api/messages'
import { formatNewTime } from '@/community/core/messageTime'
import { ownTitleOf } from '@/community/ui/post/blocks/content'
import { plainText } from '@/community/ui/richText/postContent'

/** About what two lines of the compact summary hold. */
const MAX_COMPACT_LENGTH = 24

type Texts = Pick<MentioningComment, 'title' | 'type' | 'content' | 'summary'>

/** Only a post, which has a `type`, has HTML for its content. What a commenter typed is plain text. */
export const textOf = ({ title, type, content, summary }: Texts): string =>
  ownTitleOf({ type, title }) || (type ? plainText(content) : content) || summary

export const isVideo = ({ type_name }: MentioningComment): boolean => type_name.type === 'video'

/** The wide summary shows only where the compact one can't show all. */
export const needsWideSummary = (post: MentioningComment): boolean =>
  post.image.length > 0 || isVideo(post) || textOf(post).length > MAX_COMPACT_LENGTH

/** A time comes in seconds, or as a text to show. */
export const timeText = (time: string): string => (/^\d+$/.test(time) ? formatNewTime(Number(time)) : time)
