import { useUntilVisible } from '@/kit/pages'
import { settle } from '@/kit/state'
import { replace } from '@/community/core/routes'
import { spinUntil } from '@/community/ui/page/spinner'
import { isClaimed } from '../model'
import type { Game } from './games'

/** Returns a function that sends the claim of a prize and then shows its order. */
export function useClaim({ getOrder, orderRoute }: Game, orderId: string) {
  const untilVisible = useUntilVisible()

  return async (send: () => Promise<unknown>): Promise<void> => {
    const claim = settle({
      name: `claim:${orderId}`,
      send,
      isDone: async () => isClaimed((await getOrder(orderId)).order_status),
    })
    await spinUntil(claim)
    await untilVisible()
    await replace(orderRoute, { query: { orderId } })
  }
}
