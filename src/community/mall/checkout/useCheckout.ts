import { Cancelled } from '@/kit/failure'
import { toast } from '@/kit/feedback'
import { flag, record, text } from '@/kit/fields'
import { onBackRequest, usePage, useUntilVisible } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { mallAddresses } from '@/community/api/addresses'
import {
  createMallOrder,
  type Discounts,
  findOrderByKey,
  type Purchase,
  quoteOrder,
} from '@/community/api/mallOrders'
import { type MallOrder, OrderStage } from '@/community/api/records/order'
import { onLaunched } from '@/community/core/launched'
import { replace } from '@/community/core/routes'
import { useUnsentRecord } from '@/community/ui/inputs/unsentForm'
import { useUnsentText } from '@/community/ui/inputs/unsentText'
import { afterOrderRefusal } from '@/community/ui/payment/afterOrderRefusal'
import { deliveryFields, useDeliveryAddress } from '@/community/ui/shop/addresses/deliveryAddress'
import { refreshCartCount } from '../cartCount'
import { payOrder } from '../orders/payOrder'

const readForm = record({ ...deliveryFields, couponId: text, useIntegral: flag })

/** The back-end works out every amount; the page only says what is wanted. */
export function useCheckout(purchase: Purchase) {
  const page = usePage()
  const untilVisible = useUntilVisible()
  const { form, clear } = useUnsentRecord(`order:${JSON.stringify(purchase)}`, readForm, { isPrivate: true })
  /** Chosen here and kept until the page is left, so that an order whose answer was lost is found after a reload. */
  const orderKey = useUnsentText(`orderKey:${JSON.stringify(purchase)}`)
  /** The key with which this page has sent the order. */
  let sentKey = ''

  const { address, addressHint, setAddress, askForAddress, requireShownAddress } = useDeliveryAddress(
    mallAddresses,
    form,
  )

  const quote = useRecord(async () => {
    await onLaunched
    const placed = await findPlacedOrder()
    if (!placed) return quoteOrder({ ...purchase, couponId: form.couponId, useIntegral: form.useIntegral })
    // Its goods have left the cart and its coupon is spent, so there is nothing to quote.
    await showPlacedOrder(placed)
    throw new Cancelled()
  })

  /** The order that went through although its response was lost. */
  async function findPlacedOrder(): Promise<MallOrder | undefined> {
    const key = sentKey || orderKey.value
    const order = key ? await findOrderByKey(key) : undefined
    if (!order || sentKey || order._status._type === OrderStage.unpaid) return order
    // One from an earlier visit that has since been paid or closed: this is a new purchase.
    orderKey.value = ''
  }

  async function leave(go: () => Promise<unknown>): Promise<void> {
    refreshCartCount()
    // Whoever has gone back finds the goods gone from the cart.
    if (!page.isVisible) toast(t('checkout.placedLate'))
    await untilVisible()
    clear()
    orderKey.value = ''
    await go()
  }

  /** Its address or discounts may differ from what this page shows by now, so the buyer sees it before paying. */
  const showPlacedOrder = ({ order_id }: MallOrder) =>
    leave(() => {
      toast(t('checkout.placed'))
      return replace('/packageB/order/detail', { query: { id: order_id } })
    })

  /** The controls end as the amounts have them, also after a failure. */
  async function changeDiscounts(change: Partial<Discounts> = {}): Promise<void> {
    Object.assign(form, change)
    await quote.reload()
    if (!quote.data || quote.isLoading) return
    form.couponId = quote.data.couponId
    form.useIntegral = quote.data.useIntegral
  }

  const confirmOrder = useAction(async () => {
    const { data } = quote
    if (!data || quote.isLoading) return
    if (!address.data) return askForAddress(t('checkout.needsAddress'))
    const order = {
      ...purchase,
      ...form,
      addressId: address.data.id,
      payPrice: data.pay_price,
      payPoints: data.pay_integral,
    }

    const placed = await findPlacedOrder()
    if (placed) return showPlacedOrder(placed)
    await requireShownAddress()

    sentKey ||= orderKey.value ||= crypto.getRandomValues(new Uint32Array(4)).join('-')
    const order_id = await createMallOrder({ ...order, key: sentKey }).catch(
      afterOrderRefusal(changeDiscounts),
    )
    await leave(() => payOrder({ ...data, order_id }, 'createOrder'))
  })

  onBackRequest(clear)

  return { quote, address, addressHint, form, setAddress, changeDiscounts, confirmOrder }
}
