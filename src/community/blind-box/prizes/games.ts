import { usePage } from '@/kit/pages'
import { mallAddresses, pointsAddresses } from '@/community/api/addresses'
import {
  getAwardGoods,
  getGoods,
  getLootOrderInfo,
  getOrderInfo,
  getSetReceipt,
  setReceipt,
} from '@/community/api/blindBox'
import { open } from '@/community/core/routes'
import { COURSE, isClaimed, OrderStatus } from '../model'

// The prizes of boxes and of hunts are claimed and followed on the same pages, each under its own routes.

export const BOXES = {
  getOrder: getOrderInfo,
  claim: getAwardGoods,
  receive: getSetReceipt,
  addresses: pointsAddresses,
  addressRoute: '/packageC/points-order/address',
  claimRoute: '/packageD/blind-box/create-order',
  orderRoute: '/packageD/blind-box/order-detail',
  remarkTitle: 'prize.boxRemark',
} as const

export const HUNTS = {
  getOrder: getLootOrderInfo,
  claim: getGoods,
  receive: setReceipt,
  addresses: mallAddresses,
  addressRoute: '/packageB/address/address',
  claimRoute: '/packageD/blind-box/create-luck-order',
  orderRoute: '/packageD/blind-box/order-luck-detail',
  remarkTitle: 'prize.huntRemark',
} as const

export type Game = typeof BOXES | typeof HUNTS

export function useGame(): Game {
  const route = `/${usePage().route}`
  return route === HUNTS.claimRoute || route === HUNTS.orderRoute ? HUNTS : BOXES
}

/** Leads on from a won prize: to its claim, or to its order. Any other order leads nowhere. */
export function openPrize(game: Game, orderId: string, status: number, goodsType?: number): void {
  if (status === OrderStatus.toClaim) void openClaim(orderId, goodsType, game)
  else if (isClaimed(status)) void open(game.orderRoute, { query: { orderId } })
}

/** Opens the page on which a prize of this kind is claimed. */
export const openClaim = (orderId: string, goodsType?: number, game: Game = BOXES) =>
  open(goodsType === COURSE ? '/packageD/blind-box/course-list' : game.claimRoute, { query: { orderId } })
