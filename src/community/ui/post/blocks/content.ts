import { t } from '@/kit/text'
import type { AtEntry, PostListEntry } from '@/community/api/records/post'
import { useInit } from '@/community/store'
import { getAtList } from '../../author/userNameDisplay'
import { textOfHtml } from '../../richText/htmlText'
import { hasVideo, isShortPost, isVideo, PostType, VIDEO_TITLE } from '../postKinds'

/** What a row shows between its header and its pictures. */
export interface PostContent {
  /** "free": text without a title; "row": the cover beside the title; "column": the cover, if any, above it. */
  layout: 'free' | 'row' | 'column'
  cover: string
  title: string
  text: string
}

/** Questionnaires, questions and activities have a status line. */
export const hasStatus = ({ type }: PostListEntry): boolean =>
  [PostType.questionnaire, PostType.question, PostType.activity].includes(type)

function hasPicture({ type, cover, image, question }: PostListEntry): boolean {
  if (type === PostType.questionnaire && question.image) return true
  if (type === PostType.question && image.length) return true
  return type !== PostType.video && (cover !== '' || image.length === 1)
}

function coverOf({ type, cover, image, image_170_170, question }: PostListEntry): string {
  if (type === PostType.questionnaire) return question.image
  if (type === PostType.question) return image_170_170[0]?.image ?? ''
  return cover || (image[0]?.image ?? '')
}

/** What the author has entered as the title, or the one of every video in the reader's language. */
export const ownTitleOf = ({ type, title }: Pick<PostListEntry, 'type' | 'title'>): string =>
  type === PostType.video && title === VIDEO_TITLE ? t('goods.video') : title

/** A post in one line where it may come without its `type`. The title that every video has would tell nothing. */
export const headlineOf = (post: Pick<PostListEntry, 'type' | 'title' | 'summary'>): string =>
  (post.title !== VIDEO_TITLE && post.title) || post.summary || ownTitleOf(post)

export function titleOf({ type, title, question, event }: PostListEntry): string {
  if (type === PostType.questionnaire) return question.title
  return type === PostType.activity ? event.title : ownTitleOf({ type, title })
}

/** A questionnaire's description may be HTML; summaries are plain text. */
export const textOf = ({ type, summary, question }: PostListEntry): string =>
  type === PostType.questionnaire ? textOfHtml(question.content) : summary

/** One line for a post. The editor gives every video the same title, so a video's text comes first. */
export const captionOf = (post: PostListEntry): string =>
  (isVideo(post) && textOf(post)) || titleOf(post) || textOf(post)

export function contentOf(post: PostListEntry): PostContent {
  const cover = hasPicture(post) && !isShortPost(post) ? coverOf(post) : ''
  if (isShortPost(post) || hasVideo(post)) {
    return { layout: 'free', cover, title: '', text: textOf(post).replace(/\n\s*\n/g, '\n') }
  }
  const isRow = hasPicture(post) && (hasStatus(post) || post.cover_mode === 'left_and_right')
  const hasSummary = !isRow && post.type !== PostType.activity && (!post.need_pay || post.pay_set.content_pay)
  return {
    layout: isRow ? 'row' : 'column',
    cover,
    title: titleOf(post),
    text: hasSummary ? textOf(post) : '',
  }
}

export type Mention = AtEntry & { newName: string }

/** Who a post mentions: departments and colleagues on an organisation's site, otherwise followed members. */
export function mentionsOf(
  post: Pick<PostListEntry, 'at_department' | 'at_user' | 'at_attention_user'>,
): Mention[] {
  const hasOrganisation = useInit().getHaveEmpower('company_weixin')
  const entries = hasOrganisation ? [...post.at_department, ...post.at_user] : post.at_attention_user
  return getAtList(
    entries.filter(({ nickname, dep_name }) => nickname || dep_name).map((entry) => ({ ...entry })),
  )
}

const STILL_PICTURE = /\.(png|jpg|gif|jpeg|webp)$/

/** A plain picture wins over the animated cover. */
export function videoCoverOf({ video_cover, animated_cover }: PostListEntry, mayAnimate: boolean): string {
  if (mayAnimate && !STILL_PICTURE.test(video_cover)) return animated_cover
  return video_cover || useInit().config.video_default_cover
}
