/*
 * Leads through the paid fortune page in stages: loading, form, revealing and result. When the
 * page shows, it checks that the feature is open and the visitor logged in, and then offers the
 * form. Paying hands over to the cashier, so the text of the birthday waits in web storage. An
 * order id in the query stands for a paid order: its number is loaded, and a positive one starts
 * the reveal.
 */
import { ref } from 'vue'
import { asText } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { onShow, usePage, usePageTimer } from '@/kit/pages'
import { serviceClock } from '@/kit/serviceTime'
import { useAction, useRecord } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { createLuckOrder, getLuckNum } from '@/community/api/blindBox'
import { openCashier, PayReturnRoute, preloadCashier } from '@/community/cashier'
import { onLaunched } from '@/community/core/launched'
import { markMemberPage } from '@/community/core/login'
import { customNavigateBack } from '@/community/core/navigation/back'
import { useInit, useSession } from '@/community/store'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { useDelay } from '@/community/ui/page/delay'
import { cashierOrderOf } from '../model'
import type { Birthday } from './calendar'

const BIRTHDAY_KEY = 'formBirthday'
const TIP_KEY = 'luckPaySuccessTip'
const LEAVE_DELAY_MS = 1000
const REVEAL_MS = 4000
/** A profile counts the sexes from 1. */
const FEMALE_IN_PROFILE = 2

export function useFortune() {
  const { order_id = '' } = usePage().query
  const session = useSession()
  const delay = useDelay()
  const { after } = usePageTimer()

  const stage = ref<'loading' | 'form' | 'revealing' | 'result'>('loading')
  const sex = ref(0)
  const birthday = ref<Birthday>({ text: '', date: '' })

  const luckNum = useRecord(async () => {
    const number = await getLuckNum(order_id)
    // With zero or less the stage doesn't move, so the form stays.
    if (number > 0) reveal()
    return number
  })

  function reveal(): void {
    stage.value = 'revealing'
    after(REVEAL_MS, () => {
      stage.value = 'result'
      // Kept until the reveal is over, so that opening the page anew in the meantime still finds
      // the birthday.
      webStorage.remove(BIRTHDAY_KEY)
    })
  }

  function chooseBirthday(chosen: Birthday): void {
    birthday.value = chosen
    // Only the text is stored. After the payment it can be displayed, but `date` is empty then, so
    // `pay` asks for a birthday before it makes another order.
    webStorage.set(BIRTHDAY_KEY, chosen.text)
  }

  async function showPaidOrder(): Promise<void> {
    const tip = asText(webStorage.get(TIP_KEY))
    // Removed before it is shown, so the tip appears once even if loading the number fails.
    webStorage.remove(TIP_KEY)
    if (tip) toast(tip)
    birthday.value.text = asText(webStorage.get(BIRTHDAY_KEY))
    await luckNum.reload()
  }

  const pay = useAction(async () => {
    if (!birthday.value.date) return toast(t('fortune.needsBirthday'))
    const order = await createLuckOrder(sex.value, birthday.value.date)
    // Day, sex and birthday identify a reading, as in "Fri May 10 2024 0 1988-10-17 23". The same
    // choice on the same day gives the same id.
    const reading = [serviceClock().toDateString(), sex.value, birthday.value.date].join(' ')
    const toPage = PayReturnRoute.fortune
    return () => openCashier({ ...cashierOrderOf(order, toPage), id: reading }, { replacing: true })
  })

  void preloadCashier()
  markMemberPage()
  // Until it gets through, every show tries again: a guest comes back from the login.
  onShow(async () => {
    await onLaunched
    // Once the form has been offered, later shows stop here and leave the stage and the chosen
    // birthday as they are.
    if (stage.value !== 'loading') return
    if (!useInit().config.today_luck.today_luck_open) {
      toast(t('fortune.closed'))
      return delay(LEAVE_DELAY_MS, customNavigateBack)
    }
    if (!session.hasLogin && !judgeLoginRedirect()) return
    // Must come before `showPaidOrder`, which may move the stage on to 'revealing'; set
    // afterwards, it would bring the form back.
    stage.value = 'form'
    // The form counts from 0: a profile's 2 becomes 1, and other values become 0.
    sex.value = Number(session.userInfo.sex === FEMALE_IN_PROFILE)
    if (order_id) await showPaidOrder()
  })

  return { stage, sex, birthday, luckNum, chooseBirthday, pay }
}
