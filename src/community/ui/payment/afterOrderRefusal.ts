import { Refused } from '@/community/core/http'

/**
 * For the `catch` of a new order, whose price may have changed. Unlike `afterRefusal`, it waits for the reload, so that the
 * next tap can't send the old price again.
 */
export function afterOrderRefusal(reload: () => Promise<unknown>): (reason: unknown) => Promise<never> {
  return async (reason) => {
    if (reason instanceof Refused) await reload()
    throw reason
  }
}
