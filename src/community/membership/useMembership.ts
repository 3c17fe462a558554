import { computed, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { afterRefusal, showFailure, useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { confirmOrder, createOrder, getMembershipInfo, getMembershipItem } from '@/community/api/membership'
import { openCashier, PayChannelScope, PayReturnRoute } from '@/community/cashier'
import { encrypt } from '@/community/core/cipherUtils'
import { needsLogin, Refused } from '@/community/core/http'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { usePageChoice } from '@/community/ui/page/pageChoice'
import { warnGuestBuyer } from '@/community/ui/payment/guestNotice'
import { isMember } from '@/community/ui/viewer'

/** Whoever buys has ticked the agreement. If that leads to the login, the page to which it returns takes the tick. */
let isTickHandedOver = false

/** The viewer's membership, the plans on sale, and buying one. */
export function useMembership() {
  const plans = useRecord(async () => (await getMembershipItem()).filter(({ status }) => status))
  const chosenId = usePageChoice('plan')
  /** Undefined until the agreement is tapped. */
  const tick = ref<boolean | undefined>(isTickHandedOver || undefined)
  isTickHandedOver = false

  /** Null for someone who never had one. */
  const membership = useRecord(
    async () => {
      if (!isMember()) return null
      const info = await getMembershipInfo().catch((reason) =>
        reason instanceof Refused ? undefined : Promise.reject(reason),
      )
      return info ?? null
    },
    { quiet: true },
  )

  const buyItem = computed(() => plans.data?.find(({ id }) => id === chosenId.value) ?? plans.data?.[0])
  /** Whoever has been a member has accepted the agreement before. */
  const isChecked = computed({
    get: () => tick.value ?? Boolean(membership.data),
    set: (isOn) => (tick.value = isOn),
  })

  async function order() {
    const plan = buyItem.value
    if (!plan || !(await warnGuestBuyer()) || !judgeLoginRedirect()) return
    // Whoever has one for life needs no other, but theirs may have failed to load.
    if (membership.failure !== undefined) await membership.reload()
    if (membership.data?.expire_time === '') return
    const { item_info, order_key } = await confirmOrder(plan.id).catch(afterRefusal(plans.reload))
    const payPrice = item_info.selling_price
    const orderId = await createOrder({ id: item_info.id, order_key: encrypt(order_key), payPrice })
    return () =>
      openCashier({
        orderId,
        type: 'member',
        storeName: plan.name,
        isType: PayChannelScope.noToken,
        toPage: PayReturnRoute.topUp,
        source: 'orderList',
        totalPrice: payPrice,
      })
  }

  const enter = useAction(order, {
    onFailure(reason) {
      isTickHandedOver = needsLogin(reason)
      showFailure(reason)
    },
  })

  async function buy(): Promise<void> {
    if (!isChecked.value) toast(t('vip.needsAgreement'))
    else if (await enter()) isTickHandedOver = !isMember()
  }

  return { plans, membership, chosenId, buyItem, isChecked, buy, enter }
}
