import { type DataRecord, isRecord, parseJson } from '@/kit/data'
import { given, number, numberOr, readAll, type RecordOf, text } from '@/kit/fields'
import type { Id } from '@/community/api/arguments'
import { decrypt, encrypt } from '@/community/core/cipherUtils'

/** 1 is a blind box or a fortune. */
export type CashierOrderType =
  'shop' | 'book' | 'points' | 'member' | 'event' | 'forum' | 'question' | 'question_look' | 'token' | 1

/** The values of `isType`: which channels are offered. */
export const PayChannelScope = { all: 1, noBalance: 2, tokenOnly: 3, noToken: 4, providersOnly: 5 } as const

/** The values of `toPage`: the feature that the member returns to. */
export const PayReturnRoute = {
  points: 1,
  column: 2,
  activity: 4,
  topUp: 9,
  board: 10,
  question: 12,
  onlooker: 13,
  box: 20,
  fortune: 21,
  /** The points shop's own pay page. */
  pointsShop: 30,
} as const

/** What a feature tells the cashier about an order that it has created on the back-end. */
export interface CashierOrder {
  orderId: Id
  /** The key for paying inside WeChat's browser. The order number by default. */
  midKey?: Id
  type: CashierOrderType
  isType?: (typeof PayChannelScope)[keyof typeof PayChannelScope]
  toPage?: (typeof PayReturnRoute)[keyof typeof PayReturnRoute]
  /** An order from a list can be left without a question. */
  source?: 'createOrder' | 'orderList'
  /** The title. */
  storeName?: string
  /** For display only. The amounts of "shop", "book" and "points" are loaded instead. */
  totalPrice?: number | string
  /** The board of "forum" and "question"; the post of "question_look". */
  fid?: Id
  /** The activity, or the goods of the points shop, or the day and the person of a fortune. */
  id?: Id
  /** The column and its kind. */
  productId?: Id
  opentype?: Id
  /** 555 marks a top-up of the balance. */
  num?: number | string
  /** Shows "余额充值" as the title. */
  goodsName?: boolean
  /** Points on top of the money and their name, in either of two forms. */
  canIntegral?: string
  scoreName?: string
  pointsNum?: string
  pointsName?: string
  /** 1 and 2: the activity is priced in tokens. */
  isCash?: number
  cashType?: number
  /** The message that the feature's page shows after the payment. */
  successTip?: string
  boxId?: Id
  questionId?: Id
  /** Names the page that tokens are topped up from, for `backToOpener`. */
  opener?: string
  /** The `useUnsentText` that has nothing left to send once the order is paid. */
  unsentKey?: string
}

const fields = {
  orderId: text,
  midKey: text,
  type: text,
  isType: (value: unknown) => Math.trunc(numberOr(PayChannelScope.all)(value)),
  toPage: number,
  source: text,
  storeName: text,
  totalPrice: number,
  fid: text,
  id: text,
  productId: text,
  opentype: text,
  num: number,
  goodsName: given,
  canIntegral: text,
  scoreName: text,
  pointsNum: text,
  pointsName: text,
  isCash: number,
  cashType: number,
  successTip: text,
  boxId: text,
  opener: text,
  unsentKey: text,
}

/** A `CashierOrder` as the cashier has read it. */
export type Order = RecordOf<typeof fields>

export const readOrder = (order: CashierOrder | DataRecord): Order =>
  readAll(fields, { ...order, midKey: order.midKey ?? order.orderId })

export const packOrder = (order: CashierOrder | Order): string => encrypt(JSON.stringify(order))

/** Undefined if the key was altered or cut. */
export function unpackOrder(tokenKey: string): Order | undefined {
  const value = parseJson(decrypt(tokenKey))
  return isRecord(value) ? readOrder(value) : undefined
}

export const isBalanceTopUp = ({ num }: Order): boolean => num === 555

export function isPricedInTokens({ type, isType, isCash, cashType }: Order): boolean {
  if (type === 'event') return isType === PayChannelScope.noToken && isCash === 1 && cashType === 2
  return ['forum', 'question', 'question_look', 'book'].includes(type) && isType === PayChannelScope.tokenOnly
}
