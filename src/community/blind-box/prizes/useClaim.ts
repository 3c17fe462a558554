import { useUntilVisible } from '@/kit/pages'
import { replace } from '@/community/core/routes'
import { isClaimed } from '../model'
import type { Game } from './games'

/** Returns a function that sends the claim of a prize and then shows its order. */
export function useClaim({ getOrder, orderRoute }: Game, orderId: string) {
  const untilVisible = useUntilVisible()

  /** A claim whose response was lost has counted, and every further one is refused. */
  async function ignoreIfClaimed(reason: unknown): Promise<void> {
    const order = await getOrder(orderId).catch(() => undefined)
    if (!order || !isClaimed(order.order_status)) throw reason
  }

  return async (send: () => Promise<unknown>): Promise<void> => {
    await send().catch(ignoreIfClaimed)
    await untilVisible()
    await replace(orderRoute, { query: { orderId } })
  }
}
