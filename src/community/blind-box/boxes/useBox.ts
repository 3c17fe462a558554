/*
 * Covers a blind box from its sale to its prize, and the invitation to sell boxes. `useBox` loads
 * the box, keeps its broadcast of draws growing and turns a new order into a call of the cashier.
 * `useDrawResult` takes over after the payment: a tip in web storage marks a result that has not
 * been revealed yet. `useSeller` works apart from both and tells the mall when a member becomes a
 * distributor.
 */
import { ref, shallowRef, watch } from 'vue'
import { asText } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { onLoad, usePage, usePageTimer, usePolling } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import {
  type BlindBoxWin,
  createOrder,
  getBoxInfo,
  getLogList,
  getOrderInfo,
  getSeller,
} from '@/community/api/blindBox'
import { howToSeller } from '@/community/api/promotion'
import { openCashier, PayReturnRoute, preloadCashier } from '@/community/cashier'
import { cutString } from '@/community/core/format'
import { onLaunched } from '@/community/core/launched'
import { event } from '@/community/core/pageEvents'
import { useInit, useSession } from '@/community/store'
import { afterOrderRefusal } from '@/community/ui/payment/afterOrderRefusal'
import { usePageShare } from '@/community/ui/share/pageShare'
import { BOX_TIP_KEY, cashierOrderOf, OrderStatus } from '../model'
import { openClaim } from '../prizes/games'
import { onLoadWithId } from '../validId'

const BROADCAST_INTERVAL_MS = 60_000
const SUCCESS_TIP_DELAY_MS = 4000

export function useBox(id: string) {
  const page = usePage()
  const box = useRecord(() => getBoxInfo(id))
  const broadcast = shallowRef<BlindBoxWin[]>([])

  async function loadDraws(): Promise<void> {
    // A function and not a list, because the ids are read twice: for the request, and again once
    // it has answered. If two overlapping requests both bring draw 6, the first answer adds it and
    // the second finds it shown already.
    const shownIds = () => broadcast.value.map((draw) => draw.id)
    const draws = await getLogList(id, shownIds())
    // Whoever leaves the page and comes back soon has asked twice.
    broadcast.value = [...broadcast.value, ...draws.filter((draw) => !shownIds().includes(draw.id))]
  }

  const openBox = useAction(async () => {
    if (!box.data) return
    // The order names the price on show. Passing `box.reload` along gives the handling of a
    // refusal a way to fetch the box anew.
    const order = await createOrder({ id, payPrice: box.data.price }).catch(afterOrderRefusal(box.reload))
    return () => openCashier({ ...cashierOrderOf(order, PayReturnRoute.box), boxId: id }, { replacing: true })
  })

  void preloadCashier()
  onLoadWithId(box.reload)
  // Without a loaded box there is no polling, so a box that fails to load causes no requests for
  // its draws.
  usePolling(BROADCAST_INTERVAL_MS, loadDraws, { when: () => box.data !== undefined })
  watch(
    () => box.data?.title,
    (title) => title && page.setStyle({ title }),
  )
  usePageShare(
    () =>
      box.data && {
        title: t('box.detail'),
        desc: cutString(box.data.title),
        imgUrl: box.data.goods[0]?.logo ?? useInit().config.share_picture,
      },
  )

  return { box, broadcast, openBox }
}

/** The prize of the box that has just been paid for. It is revealed once. */
export function useDrawResult(orderId: string) {
  const page = usePage()
  const { after } = usePageTimer()
  const isShown = ref(false)

  const order = useRecord(async () => {
    const successTip = asText(webStorage.get(BOX_TIP_KEY))
    // Without a stored tip the order isn't even requested. This is what keeps a result from being
    // revealed again when the page is reloaded.
    if (!orderId || !successTip) return undefined
    const paid = await getOrderInfo(orderId)
    // The tip goes only after the order has answered, so a failed request leaves it for the next
    // load. It goes whatever the order's status is, though only a prize that waits to be claimed
    // is shown.
    webStorage.remove(BOX_TIP_KEY)
    isShown.value = paid.order_status === OrderStatus.toClaim
    // It also reminds who has closed the result, but nobody who is claiming the prize.
    if (isShown.value) after(SUCCESS_TIP_DELAY_MS, () => page.isVisible && toast(successTip))
    return paid
  })

  const receive = useAction(async (goodsType: number) => {
    isShown.value = false
    await openClaim(orderId, goodsType)
  })

  onLoad(() => onLaunched.then(order.reload))

  return { order, isShown, receive }
}

/** Distributors earn by sharing a box; other members are invited to become one. */
export function useSeller() {
  const session = useSession()
  const isSeller = useRecord(getSeller, { quiet: true })
  const promotion = useRecord(howToSeller, { quiet: true })

  // A guest isn't asked about promotion: the second entry is then plain `false`, which
  // `Promise.all` passes through.
  const reload = () => Promise.all([isSeller.reload(), session.hasLogin && promotion.reload()])

  // The mall shows a distributor's rewards.
  watch(
    () => promotion.data?.is_seller,
    (is, was) => is && was === false && event.trigger({ type: 'change', page: 'mix-mall/index' }),
  )
  onLoad(() => onLaunched.then(reload))

  // A later reload that turns `is_seller` from false to true notifies the mall. The first answer
  // follows undefined, so it triggers nothing, even for someone who is a distributor already.
  return { isSeller, promotion, reload }
}
