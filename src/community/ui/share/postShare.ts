import type { PostDetail, PostListEntry } from '@/community/api/records/post'
import { cutText } from '@/community/core/format'
import { useAccount, useInit } from '@/community/store'
import { withoutEmoji } from '../richText/emoji'
import { decodeEntities } from '../richText/htmlText'
import { shareTitle } from './defaultShare'

export interface PostShareContent {
  title: string
  desc: string
  imgUrl: string
}

/** A post or an activity. */
type SharedPost = Pick<PostDetail, 'type' | 'title'> &
  Partial<
    Pick<PostDetail, 'content' | 'summary' | 'cover' | 'video_cover' | 'is_weibo' | 'is_announce' | 'from'>
  > & { question?: Partial<PostDetail['question']>; event?: Partial<PostDetail['event']> }

const MAX_DESCRIPTION_LENGTH = 80

/** The text of HTML as another app can show it. */
const cardText = (html = ''): string => withoutEmoji(decodeEntities(html.replace(/<[^<>]+>|\r?\n/g, '')))
const plainText = (html = ''): string =>
  cutText(cardText(html.replaceAll('&nbsp;', '')), MAX_DESCRIPTION_LENGTH)

/** The share card of a post. `forumLogo` is the last fallback for its picture. */
export function getPostShareContent(
  post: SharedPost,
  images: readonly { image: string }[] = [],
  forumLogo = '',
): PostShareContent {
  const { type, summary, cover = '', video_cover = '', question, event } = post
  // A list's entry for an activity has its words only in the activity's own record.
  const title = event?.title || post.title
  const content = event?.content || event?.summary || post.content
  const { share_content, share_picture, video_default_cover, tencent_animated_template_id } = useInit().config
  const ownText = plainText(summary) || plainText(content)
  const isOfficial = type === 4 || post.is_announce || post.from === 'HouTai'

  if (type === 11) {
    return {
      title: shareTitle(question?.title),
      desc: plainText(question?.content),
      imgUrl: question?.image || share_picture || video_cover || video_default_cover || forumLogo,
    }
  }

  const pictures: Record<number, string> = {
    0: cover || share_picture || video_cover || video_default_cover,
    1: images[0]?.image || share_picture || forumLogo,
    4: cover || forumLogo,
    6: video_cover || (tencent_animated_template_id ? cover : share_picture || forumLogo),
  }
  const texts: Record<number, string> = {
    0: plainText(content) || share_content,
    1: ownText || share_content,
    6: ownText || share_content,
  }
  // A question is shared like a post, and an activity has the kind 0.
  const kind = { 12: 1, 13: 0 }[type] ?? type
  return {
    title: shareTitle(post.is_weibo ? cardText(content) : title),
    desc: (isOfficial ? ownText : texts[kind]) ?? '',
    imgUrl: pictures[kind] ?? '',
  }
}

type FeedVideo = Pick<PostListEntry, 'id' | 'title' | 'summary' | 'video_cover_pu'> & {
  /** The number of the feed's page that contains the video. */
  videopage?: number | string
}

/** The share card of a video in the immersive feed, with a link to its position there. */
export function getImmersiveShareContent(
  video: FeedVideo,
  channelId: number | string,
  index: number,
): PostShareContent & { shareLink: string } {
  const query = {
    id: video.id,
    channelId,
    immersiverIndex: index,
    immersiverPage: video.videopage ?? '',
    isShare: 1,
    code: useAccount().shareCode,
  }
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${value}`)
  return {
    title: video.title,
    desc: cutText(cardText(video.summary), MAX_DESCRIPTION_LENGTH),
    imgUrl: video.video_cover_pu,
    shareLink: `packageC/immersive-browse/immersive-browse?${pairs.join('&')}`,
  }
}
