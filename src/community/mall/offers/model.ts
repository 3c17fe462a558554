/*
 * Translates the numeric states of flash sales and group-buying teams into what a page can show: a
 * text key or an action. Both functions are pure.
 */
import { type GroupBuyTeam, SaleState, TeamState } from '@/community/api/mallOffers'

/** The text key of a flash sale's state. */
export function saleStateKey(state: number): string {
  if (state === SaleState.running) return 'flash.running'
  // A state that is neither running nor upcoming counts as over.
  return state === SaleState.upcoming ? 'flash.upcoming' : 'flash.over'
}

export type TeamAction = 'invite' | 'join' | 'order' | 'moreGoods'

export function teamAction(
  { state, userBool }: Pick<GroupBuyTeam, 'state' | 'userBool'>,
  pageSource?: string,
): TeamAction | undefined {
  if (state === TeamState.running) return userBool ? 'invite' : 'join'
  if (state === TeamState.full && userBool) return pageSource === 'orderDetail' ? undefined : 'order'
  // Left for outsiders of a full team and for lapsed teams.
  return state === TeamState.full || state === TeamState.lapsed ? 'moreGoods' : undefined
}
