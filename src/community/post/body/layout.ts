import type { ActivityEvent } from '@/community/api/records/event'
import type { PostImage } from '@/community/api/records/kinds'
import type { PostDetail } from '@/community/api/records/post'
import type { InitConfig } from '@/community/store'
import { PostType } from '@/community/ui/post/postKinds'
import { parseEmotion } from '@/community/ui/richText/emoji'
import { parseText, postContentHandle } from '@/community/ui/richText/postContent'

const BACK_OFFICE = 'HouTai'
const MIN_VIDEO_HEIGHT_PX = 200

/** Where a post's pictures show. Without either, its text holds them. */
export function pictureLayout(
  post: PostDetail,
  { community, editor_end_time }: InitConfig,
): 'grid' | 'carousel' | undefined {
  const { type, is_weibo, from, create_new_time } = post
  if (!post.image.length) return undefined
  if (type === PostType.question) return 'grid'
  if (community.cover_show) {
    const isFromOldEditor =
      from !== BACK_OFFICE && create_new_time > 0 && create_new_time < Number(editor_end_time)
    return is_weibo || from === 'grab' || isFromOldEditor ? 'grid' : undefined
  }
  const isPlain = type === PostType.post && !post.is_announce && from !== 'PC'
  return is_weibo && (isPlain || type === PostType.video) ? 'carousel' : undefined
}

export function carouselHeightPx({ width, height }: Pick<PostImage, 'width' | 'height'>): number {
  const ratio = width / height || 1
  if (ratio > 1.5) return 235
  return ratio < 0.75 ? 470 : Math.floor(705 / ratio) / 2
}

/** An upright video shrinks as the page scrolls; a wide one keeps its height. */
export function videoHeightPx(post: PostDetail, screenWidthPx: number, scrollTopPx = 0): number {
  // A list's snapshot knows only the size of the cover.
  const [width = 0, height = 0] = post.video_url_width
    ? [post.video_url_width, post.video_url_height]
    : post.video_cover_size
  if (width / height > 1) return MIN_VIDEO_HEIGHT_PX
  return Math.max(MIN_VIDEO_HEIGHT_PX, (16 * (screenWidthPx - 100)) / 9 - Math.max(0, scrollTopPx))
}

/** The cover and its CSS aspect ratio. */
export function coverOf(post: PostDetail): { src: string; ratio: string } | undefined {
  const { type, is_weibo, cover, question } = post
  const hasOwn = type === PostType.activity || (type === PostType.post && !is_weibo)
  const src = question.image || (hasOwn ? cover : '')
  const mode = question.image ? question.cover_mode : post.cover_mode
  return src
    ? { src, ratio: type === PostType.activity || mode === 'left_and_right' ? '4 / 3' : '16 / 9' }
    : undefined
}

/** An article whose text is paid, without a free share, shows none of it. */
export const isShowContent = ({ type, is_weibo, need_pay, pay_set }: PostDetail): boolean =>
  type !== PostType.activity &&
  !(type === PostType.post && !is_weibo && need_pay && pay_set.content_pay && pay_set.content_rate === 0)

/** What the back office wrote is HTML already; members' line breaks and spaces have to be kept. */
export const contentText = ({ content, from }: { content: string; from?: string }): string =>
  parseEmotion(postContentHandle(from === BACK_OFFICE ? content : parseText(content)))

/** Keeps each picture's place in the text until it has loaded, so that the reader's line doesn't jump. */
export const withPictureSizes = (html: string, pictures: PostImage[]): string =>
  pictures.reduce(
    (text, { image, width, height }) =>
      width && height
        ? text.replaceAll(`src="${image}"`, (source) => `${source} width="${width}" height="${height}"`)
        : text,
    html,
  )

export function enrolState(activity: ActivityEvent): 'soon' | 'closed' | 'done' | 'barred' | 'open' {
  if (!activity.is_start_enroll) return 'soon'
  if (activity.is_end_enroll) return 'closed'
  if (activity.is_enroll) return 'done'
  return activity.is_power ? 'open' : 'barred'
}
