import { reactive, ref } from 'vue'
import { toast } from '@/kit/feedback'
import { useAction } from '@/kit/state'
import { subscribeFreeColumn } from '@/community/api/columns'
import type { ColumnGoods } from '@/community/api/records/column'
import { open } from '@/community/core/routes'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { isIos } from '@/community/ui/payment/wallet'
import { hasMembership, isMember } from '@/community/ui/viewer'
import { openMemberCentre } from './links'

export const isForMembers = (goods: ColumnGoods): boolean =>
  goods.is_member_goods && !goods.is_free && hasMembership()

/** Subscribes to free goods and leads to the settlement of paid ones. `modal` is for `ConfirmBuyModal`. */
export function usePurchase(goods: () => ColumnGoods | undefined, onSubscribed: () => unknown) {
  const selectIndex = ref(0)
  const modalShow = ref(false)
  const closeModal = () => (modalShow.value = false)

  const buyClick = useAction(async () => {
    const wanted = goods()
    if (!wanted) return
    if (isForMembers(wanted) && !wanted.is_member) return openMemberCentre()
    // A guest's first tap on iOS opens the notice; its own button goes on.
    modalShow.value = !modalShow.value && !wanted.is_free && !isMember() && isIos()
    if (modalShow.value || !judgeLoginRedirect()) return
    if (!wanted.is_free) {
      return open('/packageC/columnsOrder/createOrder', { query: { id: wanted.id, plan: selectIndex.value } })
    }
    toast({ text: await subscribeFreeColumn(wanted.id), icon: 'success' })
    return onSubscribed()
  })

  const modal = reactive({ show: modalShow, onToPay: () => buyClick(), onClose: closeModal })

  return reactive({ selectIndex, buyClick, modal })
}
