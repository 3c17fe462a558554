import { price } from '@/community/core/filters'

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
  /** 0 专栏, 1 图文, 2 音频, 3 视频. */
  type?: number
  author?: { nickname?: string }
  is_free?: boolean | number
  free_show?: boolean | number
  member_price?: number | string
  is_member_goods?: boolean | number
  is_member_discount?: boolean | number
}

const KINDS = ['专栏', '图文', '音频', '视频']

export function kindOf({ type = 0 }: GoodsItem): string {
  return KINDS[type] ?? ''
}

/** An amount in yuan, or "免费". */
export function priceOf(item: GoodsItem): string {
  if (item.is_free && item.free_show) return '免费'
  const isForMembers = item.is_member_goods || item.is_member_discount
  return price((isForMembers && item.member_price) || item.price) || '0'
}

export function memberMark({ is_member_goods, is_member_discount }: GoodsItem): string {
  if (is_member_goods) return '会员专享'
  return is_member_discount ? '会员价' : ''
}
