import { asNumber } from '@/kit/data'
import { type PointsOrder, PointsOrderState } from '@/community/api/pointsOrders'
import type { PointsGoods } from '@/community/api/records/pointsGoods'
import type { PointBalance, PointKind } from '@/community/api/signIn'

export const planOf = ({ price_project }: PointsGoods) => price_project.item[0]

export const exchangedCount = ({ sales, ficti }: PointsGoods): number => sales + ficti

export const isSoldOut = ({ stock }: PointsGoods): boolean => stock !== undefined && stock <= 0

/** What one piece costs. Amounts are in yuan, and a part that isn't charged is 0. */
export function costOf(goods: PointsGoods) {
  const plan = planOf(goods)
  const amount = plan?.is_cash ? asNumber(plan.amount) : 0
  const postage = goods.is_virtual ? 0 : Math.max(0, asNumber(goods.postage))
  return {
    points: plan?.is_jifen ? asNumber(plan.jifen_num) : 0,
    amount,
    postage,
    totalPrice: (amount + postage).toFixed(2),
  }
}

/** 0 also while the balance is unknown: then the back-end decides. */
export function missingPoints(goods: PointsGoods, balances: { name: string; num: number }[] = []): number {
  const balance = balances.find(({ name }) => name === planOf(goods)?.jifen_name)?.num ?? Infinity
  return Math.max(0, Math.ceil(costOf(goods).points - balance))
}

/** Each balance with the flag of its kind, which the points log is asked for by. */
export function withFlags(balances: PointBalance[], kinds: PointKind[]): PointBalance[] {
  // A kind that has another name in each list is known by its place among such kinds.
  const others = kinds.filter(({ name }) => !balances.some((balance) => balance.name === name))
  return balances.map((balance) => {
    const kind = kinds.find(({ name }) => name === balance.name) ?? others.shift()
    return { ...balance, flag: balance.flag || (kind?.flag ?? '') }
  })
}

export type OrderAction = 'pay' | 'seeCode' | 'track' | 'details' | 'receive'
type OrderState = Pick<PointsOrder, 'product_info' | '_status'>

/** The buttons of an exchange record. */
export function actionsOf({ product_info, _status: { _type } }: OrderState): OrderAction[] {
  if (product_info.is_virtual) return ['seeCode']
  if (_type === PointsOrderState.packing) return ['track', 'details']
  return _type === PointsOrderState.shipped ? ['track', 'receive'] : ['track']
}

/** The buttons of an order's own page, which also shows orders that were never paid. */
export function pageActionsOf(order: OrderState): OrderAction[] {
  const { _type } = order._status
  if (_type === PointsOrderState.unpaid) return ['pay']
  return _type < 0 ? [] : actionsOf(order).filter((action) => action !== 'details')
}

export function readCode(shop_code: string): { codeText: string; codeImg: string } {
  const isPicture = /^(https?:\/\/|data:image\/)/i.test(shop_code)
  return isPicture ? { codeText: '', codeImg: shop_code } : { codeText: shop_code, codeImg: '' }
}
