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
import { COURSE } from '../model'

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

/** Opens the page on which a box's prize of this kind is claimed. */
export const openClaim = (orderId: string, goodsType: number) =>
  open(goodsType === COURSE ? '/packageD/blind-box/course-list' : BOXES.claimRoute, { query: { orderId } })
