/*
 * Works out what a share poster shows from the post's share record and the pictures in its text.
 * `posterOf` picks one of three layouts, chooses pictures to suit it, and reduces the content to
 * plain text. `is_weibo` outweighs the type, so even a video marked that way gets the short
 * layout.
 */
import type { ShareContent } from '@/community/api/posts'
import type { PostDetail } from '@/community/api/records/post'
import { ownTitleOf } from '@/community/ui/post/blocks/content'
import { PostType } from '@/community/ui/post/postKinds'
import { emojiPath, withoutEmoji } from '@/community/ui/richText/emoji'
import { plainText } from '@/community/ui/richText/postContent'

const MAX_TILES = 6
const MAX_COVERS = 3

export const hasPoster = ({ type }: PostDetail): boolean =>
  [PostType.post, PostType.video, PostType.question].includes(type)

export type Poster = ReturnType<typeof posterOf>

/** What a post's poster shows. `postImages` are the pictures in its text. */
export function posterOf(content: ShareContent, postImages: string[], defaultVideoCover: string) {
  const type = Number(content.type)
  const images = content.image.map(({ image }) => image)
  const layout = content.is_weibo ? 'short' : type === PostType.video ? 'video' : 'article'
  // Emoji in the text are pictures too, and one at the start would otherwise become the cover.
  const photos = postImages.filter((url) => !url.includes(emojiPath))
  const ownCover = content.cover ? [content.cover] : photos.slice(0, 1)
  // The three lists are all built and `layout` selects one. Without any video cover the list is
  // empty instead of holding an empty address.
  const pictures = {
    short: images.slice(0, MAX_TILES),
    video: [content.video_cover || defaultVideoCover].filter(Boolean),
    article: type === PostType.question ? images.slice(0, MAX_COVERS) : ownCover,
  }[layout]
  // Only the short layout counts the pictures it leaves out: nine less the six shown gives 3.
  return {
    layout,
    pictures,
    moreImgLength: layout === 'short' ? images.length - pictures.length : 0,
    title: content.is_weibo && type === PostType.post ? '' : ownTitleOf({ type, title: content.title }),
    text: plainText(withoutEmoji(content.content)),
    user: content.user,
    background: content.share_background,
    code: content.sum_code,
  }
}
