import { randomUUID } from 'node:crypto'
import { refuse } from '../../frame'
import { part, type World } from '../world'
import type { Order } from './orders'

/** A payment that the back-end has announced to WeChat or Alipay. */
export interface Trade {
  id: string
  order: Order
  provider: 'wechat' | 'alipay'
  /** Where the browser goes after paying, and after giving up. A payment inside WeChat's browser has neither. */
  returnUrl?: string
  quitUrl?: string
}

export const trades = part(() => new Map<string, Trade>())

export function openTrade(world: World, fields: Omit<Trade, 'id'>): Trade {
  for (const url of [fields.returnUrl, fields.quitUrl]) {
    if (url !== undefined && !(/^https?:/.test(url) && URL.canParse(url))) refuse(400, '返回地址有误')
  }
  const trade = { ...fields, id: randomUUID() }
  trades(world).set(trade.id, trade)
  return trade
}
