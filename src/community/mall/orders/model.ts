import { type MallOrder, OrderStage } from '@/community/api/records/order'
import { pointsText } from '@/community/ui/viewer'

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
  return is_grouping ? ['team'] : (ACTIONS[_status._type] ?? [])
}

export const isShipped = ({ status }: MallOrder): boolean => status >= 2

/** "+300积分" for a price that has points in it, otherwise "". */
export const pointsPart = ({
  pay_integral,
  integral_name,
}: Pick<MallOrder, 'pay_integral' | 'integral_name'>): string =>
  pay_integral ? `+${pointsText(pay_integral, integral_name)}` : ''
