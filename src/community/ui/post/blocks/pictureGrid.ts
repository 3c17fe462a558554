import { clamp } from '@/kit/clamp'
import { rpx } from '@/kit/system'
import type { PostImage } from '@/community/api/records/kinds'
import type { PostListEntry } from '@/community/api/records/post'
import { cutImage } from '../../pictures/cutImage'
import { isShortPost, PostType } from '../postKinds'

export const GridLayout = { article: '1', shortPost: '2' }

/** The grid has six columns, so that rows of one, two and three cells all fill it. */
const COLUMNS = 6
const WIDTH_RPX = 622
const MAX_CELLS = 9
const DEFAULT_SHOW_TYPE = 3
const NO_PICTURE_ROW = 4
/** Widths by heights. A single picture beyond the first two is cropped. */
const TALLEST = 3 / 4
const WIDEST = 2
const LONG_PICTURE = 1 / 2
const UNKNOWN_SHAPE = 4 / 3
const ARTICLE_PICTURE = 16 / 9

export interface Cell {
  picture: PostImage
  /** In sixths of the row. */
  span: number
  /** Width by height. It is known before the picture loads, so that the row doesn't jump. */
  shape: number
  isLong: boolean
}

/** The picture grid of a row, if it has one. An article's only picture is its cover instead. */
export function gridOf(post: PostListEntry): { postType: string; showType?: number } | undefined {
  const { type, image, index_top, image_show_type } = post
  if (isShortPost(post)) return image.length ? { postType: GridLayout.shortPost } : undefined
  if (type !== PostType.post || image.length < 2) return undefined
  if (index_top) return { postType: GridLayout.article }
  return image_show_type === NO_PICTURE_ROW
    ? undefined
    : { postType: GridLayout.article, showType: image_show_type || undefined }
}

export function cellsOf(pictures: PostImage[], postType: string, showType = DEFAULT_SHOW_TYPE): Cell[] {
  if (postType === GridLayout.article) {
    const shown = pictures.slice(0, pictures.length === 1 ? 1 : Math.min(showType, DEFAULT_SHOW_TYPE))
    const shape = shown.length === 1 ? ARTICLE_PICTURE : DEFAULT_SHOW_TYPE / shown.length
    return shown.map((picture) => ({ picture, span: COLUMNS / shown.length, shape, isLong: false }))
  }
  if (postType !== GridLayout.shortPost) return []
  if (pictures.length === 1) return pictures.map(singleCell)

  const inPairs = { 2: 2, 4: 4, 5: 2 }[pictures.length] ?? 0
  return pictures.slice(0, MAX_CELLS).map((picture, place) => ({
    picture,
    span: COLUMNS / (place < inPairs ? 2 : 3),
    shape: 1,
    isLong: false,
  }))
}

function singleCell(picture: PostImage): Cell {
  const shape = picture.width && picture.height ? picture.width / picture.height : UNKNOWN_SHAPE
  return { picture, span: COLUMNS, shape: clamp(shape, TALLEST, WIDEST), isLong: shape < LONG_PICTURE }
}

/**
 * A single picture may come without its size. Its post keeps what it turned out to be, so that the row doesn't jump again
 * when it scrolls back in.
 */
export function noteSize(picture: PostImage, loaded: { width: number; height: number }): void {
  if (!picture.width) Object.assign(picture, loaded)
}

export const fullSizeOf = ({ image }: PostImage): string => image.split('?')[0] ?? ''

/** A copy of the picture in the size of its cell. */
export function thumbnailOf({ picture, span, shape }: Cell): string {
  const width = rpx((WIDTH_RPX * span) / COLUMNS)
  return span === COLUMNS
    ? cutImage(picture.image, 2, width, 0)
    : cutImage(picture.image, 1, width, width / shape)
}
