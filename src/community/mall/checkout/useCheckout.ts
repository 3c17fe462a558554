import { reactive } from 'vue'
import { toast } from '@/kit/feedback'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { mallAddresses } from '@/community/api/addresses'
import { createMallOrder, type Discounts, type Purchase, quoteOrder } from '@/community/api/mallOrders'
import { onLaunched } from '@/community/core/globals'
import { Refused } from '@/community/core/http'
import { useUnsentText } from '@/community/ui/inputs/unsentText'
import { useDeliveryAddress } from '@/community/ui/shop/addresses/deliveryAddress'
import { refreshCartCount } from '../cartCount'
import { payOrder } from '../orders/payOrder'

/** The back-end works out every amount; the page only says what is wanted. */
export function useCheckout(purchase: Purchase) {
  const key = crypto.getRandomValues(new Uint32Array(3)).join('-')
  const discounts = reactive<Discounts>({ couponId: '', useIntegral: false })
  const mark = useUnsentText(`order:${purchase.cartIds ?? purchase.productId}`)

  const quote = useRecord(() => onLaunched.then(() => quoteOrder({ ...purchase, ...discounts })))

  const { address, setAddress } = useDeliveryAddress(mallAddresses)

  /** The controls end as the amounts have them, also after a failure. */
  async function changeDiscounts(change: Partial<Discounts> = {}): Promise<void> {
    Object.assign(discounts, change)
    await quote.reload()
    if (!quote.data || quote.isLoading) return
    discounts.couponId = quote.data.couponId
    discounts.useIntegral = quote.data.useIntegral
  }

  const confirmOrder = useAction(async () => {
    const { data } = quote
    if (!data || quote.isLoading) return
    if (!address.data) return toast(t('checkout.needsAddress'))
    const order = { ...purchase, ...discounts, key, addressId: address.data.id, mark: mark.value }
    const order_id = await createMallOrder({ ...order, payPrice: data.pay_price }).catch(async (reason) => {
      // The price may have changed.
      if (reason instanceof Refused) await changeDiscounts()
      throw reason
    })
    mark.value = ''
    refreshCartCount()
    await payOrder({ ...data, order_id }, 'createOrder')
  })

  return { quote, address, discounts, mark, setAddress, changeDiscounts, confirmOrder }
}
