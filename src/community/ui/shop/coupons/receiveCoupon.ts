import { toast } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { t } from '@/kit/text'
import type { Coupon, CouponSource } from '@/community/api/coupons'
import { judgeLoginRedirect } from '../../login/session'

/** Receives a coupon on offer and marks it. */
export const useReceiveCoupon = (source: CouponSource) =>
  useAction(async (coupon: Coupon) => {
    if (!judgeLoginRedirect()) return
    await source.receive(coupon.id)
    coupon.is_use = true
    toast({ text: t('coupon.receivedNotice'), icon: 'success' })
  })
