/*
 * Works out what the cashier offers for an order: its payment channels, the name of the token and
 * whether tokens are sold. The result is computed, so it follows the token settings, which are
 * read again at each show of the page. No channel is listed before the launch has finished.
 */
import { computed, ref } from 'vue'
import { onLoad, onShow } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { getTokenSettings } from '@/community/api/wallet'
import { onLaunched } from '@/community/core/launched'
import { useInit } from '@/community/store'
import { PAYMENT_TYPE_LIST } from '@/community/ui/payment/paymentPlugin'
import { sellsTokens } from '@/community/ui/payment/wallet'
import { isBalanceTopUp, isPricedInTokens, type Order } from './order'

/** The ways in which the site lets an order be paid. */
export function useOffer(order: Order) {
  const init = useInit()
  const settings = useRecord(getTokenSettings, { quiet: true })
  const isConfigured = ref(false)

  const offer = computed(() => {
    const all = isConfigured.value ? PAYMENT_TYPE_LIST(order.isType, isPricedInTokens(order) ? 2 : 1) : []
    // Until the settings have arrived, the name comes from the site's configuration and tokens
    // count as sold.
    return {
      channels: all.filter(({ type }) => type !== 'yue' || !isBalanceTopUp(order)),
      tokenName: settings.data?.token_name || init.config.token_name,
      sellsTokens: !settings.data || sellsTokens(settings.data),
      showsChannels: isConfigured.value && Object.keys(init.getPaySetting).length > 0,
    }
  })

  onLoad(() => onLaunched.then(() => (isConfigured.value = true)))
  onShow(() => settings.reload())

  return offer
}
