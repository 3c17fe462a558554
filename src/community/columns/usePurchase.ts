/*
 * Decides what a tap on the buy button leads to: the member centre, a login, the settlement or a
 * free subscription. The chosen plan is kept as a page choice and goes along to the settlement as
 * an index. After a free subscription, or a refused one, the caller's `reload` fetches the goods
 * again.
 */
import { computed, reactive } from 'vue'
import { toast } from '@/kit/feedback'
import { afterRefusal, useAction } from '@/kit/state'
import { subscribeFreeColumn } from '@/community/api/columns'
import type { ColumnGoods } from '@/community/api/records/column'
import { open } from '@/community/core/routes'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { usePageChoice } from '@/community/ui/page/pageChoice'
import { warnGuestBuyer } from '@/community/ui/payment/guestNotice'
import { hasMembership } from '@/community/ui/viewer'
import { openMemberCentre } from './links'

export const isForMembers = (goods: ColumnGoods): boolean =>
  goods.is_member_goods && !goods.is_free && hasMembership()

/** Subscribes to free goods and leads to the settlement of paid ones. `reload` loads the goods anew. */
export function usePurchase(goods: () => ColumnGoods | undefined, reload: () => unknown) {
  const plan = usePageChoice('plan')
  // With two plans and a kept choice of "2", `item[2]` is missing and the index falls back to 0.
  const selectIndex = computed({
    // The goods may have fewer plans by now.
    get: () => (goods()?.price_project.item[Number(plan.value)] ? Number(plan.value) : 0),
    set: (index) => (plan.value = String(index)),
  })

  const buyClick = useAction(async () => {
    // Read once, so that every later step deals with the same goods even if they are loaded anew
    // during a wait.
    const wanted = goods()
    if (!wanted) return
    if (isForMembers(wanted) && !wanted.is_member) return openMemberCentre()
    // The warning comes before the login check, and declining it ends the purchase there.
    if (!wanted.is_free && !(await warnGuestBuyer())) return
    if (!judgeLoginRedirect()) return
    if (!wanted.is_free) {
      return open('/packageC/columnsOrder/createOrder', { query: { id: wanted.id, plan: selectIndex.value } })
    }
    // They may have a price by now.
    toast({ text: await subscribeFreeColumn(wanted.id).catch(afterRefusal(reload)), icon: 'success' })
    return reload()
  })

  return reactive({ selectIndex, buyClick })
}
