import type { PointsGoods } from '@/community/api/records/pointsGoods'
import { open } from '@/community/core/routes'

declare module '@/kit/bus' {
  interface BusEvents {
    /** The page of some goods has loaded them anew, perhaps after an exchange. */
    pointsGoodsLoaded: [goods: PointsGoods]
  }
}

export const SHOP = '/packageC/points/index'
export const ORDER = '/packageC/points-order/detail'

export const openGoods = (id: string) => open('/packageC/points-goods/detail', { query: { id } })
