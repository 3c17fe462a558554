import { toast } from '@/kit/feedback'
import { useUntilVisible } from '@/kit/pages'
import { settle } from '@/kit/state'
import { t } from '@/kit/text'
import { replace } from '@/community/core/routes'
import { isClaimed } from '../model'
import type { Game } from './games'

/** Returns a function that sends the claim of a prize and then shows its order. */
export function useClaim({ getOrder, orderRoute }: Game, orderId: string) {
  const untilVisible = useUntilVisible()

  return async (send: () => Promise<string>): Promise<void> => {
    const answer = await settle({
      name: `claim:${orderId}`,
      send,
      isDone: async () => isClaimed((await getOrder(orderId)).order_status),
    })
    await untilVisible()
    // An earlier try went through, perhaps with another address or course.
    if (answer === undefined) toast(t('prize.claimedBefore'))
    await replace(orderRoute, { query: { orderId } })
  }
}
