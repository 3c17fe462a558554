/*
 * Decides which buttons an order offers, by a table from its stage to its actions.
 */
import { type MallOrder, OrderStage } from '@/community/api/records/order'

export type OrderAction = 'cancel' | 'pay' | 'team' | 'refund' | 'trace' | 'receive' | 'review' | 'remove'

const ACTIONS: Record<number, OrderAction[]> = {
  [OrderStage.unpaid]: ['cancel', 'pay'],
  [OrderStage.unshipped]: ['refund'],
  [OrderStage.shipped]: ['refund', 'trace', 'receive'],
  [OrderStage.received]: ['refund', 'trace', 'review'],
  [OrderStage.done]: ['remove', 'trace'],
  [OrderStage.refunded]: ['remove'],
  [OrderStage.cancelled]: ['remove'],
}

/** The step that brings the order forward comes last. */
export function actionsOf({ _status, is_grouping }: MallOrder): OrderAction[] {
  // Grouping outranks the stage, and a stage outside the table gives an empty list.
  return is_grouping ? ['team'] : (ACTIONS[_status._type] ?? [])
}

/**
 * Goes by `status`, not by the `_status._type` that selects the actions.
 */
export const isShipped = ({ status }: MallOrder): boolean => status >= 2
