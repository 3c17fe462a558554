import { isUnanswered } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { showFailure, useAction } from '@/kit/state'
import { t } from '@/kit/text'
import type { Coupon, CouponSource } from '@/community/api/coupons'
import { judgeLoginRedirect } from '../../login/session'
import { spinUntil } from '../../page/spinner'

/**
 * Receives a coupon on offer and marks it. Another one needn't wait for it. Then it calls `reload`: what the page was
 * loading meanwhile still offers the coupon, and one that is refused may have run out or been received elsewhere.
 */
export function useReceiveCoupon(source: CouponSource, reload: () => unknown) {
  async function receive(coupon: Coupon): Promise<void> {
    if (!judgeLoginRedirect()) return
    await spinUntil(source.receive(coupon.id))
    coupon.is_use = true
    void reload()
    toast({ text: t('coupon.receivedNotice'), icon: 'success' })
  }

  function onFailure(reason: unknown): void {
    if (!isUnanswered(reason)) void reload()
    showFailure(reason)
  }

  return useAction(receive, { onFailure, rowOf: ({ id }) => id })
}
