import { t } from '@/kit/text'
import { price } from '@/community/core/format'
import { hasMembership } from '../viewer'

/** Goods of the mall, or paid columns. */
export type GoodsType = 'product' | 'knowledge'

/** What the goods card reads of a mall product or a column product. */
export interface GoodsItem {
  id: number | string
  name?: string
  store_name?: string
  image?: string
  price?: number | string
  /** Picked for a post. */
  is_selected?: boolean
  sales?: number | string
  /** 0 column, 1 article, 2 audio, 3 video. */
  type?: number
  author?: { nickname?: string }
  is_free?: boolean | number
  free_show?: boolean | number
  member_price?: number | string
  is_member_goods?: boolean | number
  is_member_discount?: boolean | number
}

const KINDS = ['column', 'article', 'audio', 'video']

export function kindOf({ type = 0 }: GoodsItem): string {
  return KINDS[type] ? t(`goods.${KINDS[type]}`) : ''
}

export const isFree = ({ is_free, free_show }: GoodsItem): boolean => Boolean(is_free && free_show)

/** The price in yuan, or the text for "free". That of a course is the members', if they pay another one. */
export function priceOf(item: GoodsItem, type: GoodsType): string {
  if (isFree(item)) return t('goods.free')
  return price((type === 'knowledge' && memberMark(item) && item.member_price) || item.price) || '0'
}

/** What members pay for a product that everybody can buy. */
export const memberPriceOf = ({ is_member_goods, is_member_discount, member_price }: GoodsItem): string =>
  hasMembership() && is_member_discount && !is_member_goods ? price(member_price) : ''

export function memberMark({ is_member_goods, is_member_discount }: GoodsItem): string {
  if (!hasMembership()) return ''
  if (is_member_goods) return t('goods.forMembers')
  return is_member_discount ? t('goods.memberPrice') : ''
}
