import { clamp } from '@/kit/clamp'
import type { PostListEntry } from '@/community/api/records/post'
import { useInit } from '@/community/store'
import { hasVideo } from '../postKinds'

/** Widths by heights. */
const TALLEST = 3 / 4
const WIDEST = 4 / 3
/** The height of a card's text and author, in card widths. */
const CAPTION_HEIGHT = 0.5

/** The picture of a card and its width by its height, if the post has one. */
export function cardPictureOf(post: PostListEntry): { src: string; shape: number } | undefined {
  if (hasVideo(post)) {
    const [width = 0, height = 0] = post.video_cover_pu_size.length
      ? post.video_cover_pu_size
      : post.video_cover_size
    const { video_default_cover } = useInit().config
    const src = post.video_cover_pu || post.video_cover || post.cover || video_default_cover
    return { src, shape: width / height > WIDEST ? WIDEST : TALLEST }
  }
  const { image = post.cover, width = 0, height = 0 } = post.image[0] ?? {}
  return image
    ? { src: image, shape: width && height ? clamp(width / height, TALLEST, WIDEST) : WIDEST }
    : undefined
}

/** Puts each post into the shorter column, the left one on a tie. Further posts never move earlier ones. */
export function waterfall(posts: PostListEntry[]): { post: PostListEntry; index: number }[][] {
  const newColumn = () => ({ height: 0, cards: new Array<{ post: PostListEntry; index: number }>() })
  const [left, right] = [newColumn(), newColumn()]
  posts.forEach((post, index) => {
    const column = left.height <= right.height ? left : right
    column.cards.push({ post, index })
    column.height += CAPTION_HEIGHT + 1 / (cardPictureOf(post)?.shape ?? Infinity)
  })
  return [left.cards, right.cards]
}
