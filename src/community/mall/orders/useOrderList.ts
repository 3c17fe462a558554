/*
 * Pages through orders by tens. Each request waits for the launch and reads `type` only then.
 */
import { usePagedList } from '@/kit/lists'
import { getOrderList } from '@/community/api/mallOrders'
import { onLaunched } from '@/community/core/launched'

export const useOrderList = (type: () => number | 'refund' | undefined) =>
  usePagedList((page, row) => onLaunched.then(() => getOrderList({ page, row, type: type() })), { size: 10 })
