import { open } from '@/community/core/routes'

export const SHOP = '/packageC/points/index'
export const ORDER = '/packageC/points-order/detail'

export const openGoods = (id: string) => open('/packageC/points-goods/detail', { query: { id } })
