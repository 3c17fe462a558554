import type { PostListEntry } from '@/community/api/records/post'
import { isMember, isViewer } from '../viewer'

/** A post's `type`. */
export const PostType = { post: 1, news: 4, video: 6, questionnaire: 11, question: 12, activity: 13 }

/** The title that every video is published with, whatever its author's language. `ownTitleOf` translates it. */
export const VIDEO_TITLE = '视频'

const READ_ONLY_STATUS = -1

export const isShortPost = ({ type, is_weibo }: PostListEntry): boolean => type === PostType.post && is_weibo

export const isVideo = ({ type }: PostListEntry): boolean => type === PostType.video

export const hasVideo = ({ type, video_id }: PostListEntry): boolean =>
  type === PostType.video || video_id !== ''

/** Whether lists draw it as a card. News have their own row, and unknown types none. */
export const isCard = ({ type }: PostListEntry): boolean =>
  type !== PostType.news && Object.values(PostType).includes(type)

/** Lists show it without its action bar and its board. */
export const isReadOnly = ({ status }: PostListEntry): boolean => status === READ_ONLY_STATUS

/** An anonymous post doesn't name its author, so the back-end tells them by `is_del_thread`. */
export const isOwnPost = ({ nameless_id, is_del_thread, author_uid }: PostListEntry): boolean =>
  nameless_id ? isMember() && is_del_thread : isViewer(author_uid)
