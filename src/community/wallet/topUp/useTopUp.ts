/*
 * Runs the token top-up: it loads the packages on offer, tracks the chosen one, and turns it into
 * an order that the cashier takes over. The obstacle comes from the page's query, is read once at
 * setup, and makes the binding gate stop a purchase. Once a logged-in member has met it, showing
 * the page again leads to the wallet instead of refreshing the settings.
 */
import { computed, reactive } from 'vue'
import { onLoad, onShow, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getPayment, getTokenSettings, rechargeToken, topupTokens } from '@/community/api/wallet'
import { backToOpener, openCashier, PayChannelScope, PayReturnRoute } from '@/community/cashier'
import { replaceOrReturn } from '@/community/core/navigation/back'
import { switchTab } from '@/community/core/routes'
import { useInit, useSession } from '@/community/store'
import { afterOrderRefusal } from '@/community/ui/payment/afterOrderRefusal'
import { warnGuestBuyer } from '@/community/ui/payment/guestNotice'
import { sellsTokens } from '@/community/ui/payment/wallet'
import { usePageChoice } from '@/community/ui/page/pageChoice'
import { onPersonBack } from '@/community/ui/page/personBack'
import { pointsText } from '@/community/ui/viewer'
import { useBindingGate } from '../useBindingGate'

const AGREEMENT_TEXT_ID = 1

export function useTopUp() {
  const page = usePage()
  const obstacle = page.query.noPhone ? 'no_phone' : page.query.noPassword ? 'no_password' : undefined

  const init = useInit()
  const offer = useRecord(topupTokens)
  const settings = useRecord(getTokenSettings, { quiet: true })
  const agreement = useRecord(() => getPayment({ id: AGREEMENT_TEXT_ID }), { quiet: true })
  const isBind = useBindingGate(() => obstacle)
  const chosenId = usePageChoice('meal')
  let hasMetObstacle = false

  // Falls back to the first package while nothing is chosen or when the chosen id is gone from the
  // offer, and is undefined for an empty or unloaded offer. With id 2 chosen, an offer of 1 and 2
  // and a later one of 2 alone both give 2.
  const chosen = computed(() => {
    const meals = offer.data?.meal
    return meals?.find(({ id }) => id === chosenId.value) ?? meals?.[0]
  })
  const tokenName = computed(() => settings.data?.token_name || init.config.token_name)
  const agreementName = computed(() => agreement.data?.name || init.config.wallet_agreement_name)

  const rechargeTo = useAction(async () => {
    if (!(await warnGuestBuyer())) return
    // Set before isBind() runs, because the gate may send the member to another page, and the
    // onShow that follows their return has to know about it.
    hasMetObstacle = obstacle !== undefined && useSession().hasLogin
    // Read once, so that the order and the name and price shown by the cashier belong to the same
    // package, even if the choice changes while the order is being placed.
    const meal = chosen.value
    if (!isBind() || !meal?.id) return
    const orderId = await rechargeToken({ id: meal.id, payPrice: meal.money }).catch(
      afterOrderRefusal(offer.reload),
    )
    if (!orderId) throw new Error(t('wallet.noOrder'))
    return () =>
      openCashier(
        {
          orderId,
          type: 'token',
          isType: PayChannelScope.providersOnly,
          toPage: PayReturnRoute.topUp,
          source: 'orderList',
          storeName: pointsText(meal.token_num, tokenName.value),
          totalPrice: meal.money,
          opener: page.query.opener,
        },
        { replacing: true },
      )
  })

  const goBack = () => backToOpener(page.query.opener)

  if (page.query.opener) onPersonBack(goBack)
  onLoad(() => offer.reload())
  onShow(async () => {
    // The query can't tell whether the obstacle is gone by now; the wallet asks anew.
    if (hasMetObstacle) return replaceOrReturn('/packageB/wallet/wallet')
    void agreement.reload()
    // Awaited because the check below reads the result; the agreement only supplies a name, so
    // nothing waits for it.
    await settings.reload()
    // Without loaded settings the member stays, and whoever has moved on to another page meanwhile
    // isn't pulled to a different tab.
    if (settings.data && !sellsTokens(settings.data) && page.isVisible) await switchTab('/pages/user/index')
  })

  return reactive({ offer, agreementName, tokenName, chosen, chosenId, rechargeTo, goBack })
}
