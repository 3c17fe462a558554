/*
 * Holds the state of the form for paid content, from the stored settings to the saved result. The
 * form starts from `loadTipForm`, and once the app has launched, a pay type that isn't on offer
 * gives way to the first one that is. Typed figures stay raw until `fitFigures` runs; `onSet`
 * calls it, checks the price, saves and goes back.
 */
import { computed, reactive, ref } from 'vue'
import { choose, toast } from '@/kit/feedback'
import { onLoad, usePage } from '@/kit/pages'
import { useAction } from '@/kit/state'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { capitalized } from '@/community/core/format'
import { onLaunched } from '@/community/core/launched'
import { historyBack, useWayBack } from '@/community/core/navigation/back'
import { useInit } from '@/community/store'
import { fitAmount, fitTrial, getPayments, isPaid, objectionTo, readTipSettings, unitsOf } from './model'
import { loadTipForm, saveTipSettings } from './storage'

export function useTipForm() {
  const { type, pointUnit, tokenUnit, edit } = usePage().query
  const init = useInit()
  const isEdit = edit === '1'
  const isArticle = type === 'publish'
  const isIos = systemInfo().os === 'ios'

  const stored = loadTipForm(isEdit)
  // -1 is in no list of payments, so `onLoad` replaces it with the first one offered.
  const form = reactive(stored ?? readTipSettings({ amount: 1, payType: -1 }))
  // Must be read before the article's flags are set below: those turn `filePay` on, which would
  // make each article look paid.
  const isPay = ref(isPaid(form))
  /** As typed. A figure is fitted to its range only when its field is left, so that it can be retyped. */
  const trial = ref(String(form.contentRate || 1))
  const isFreeTrials = ref(form.contentRate > 0)

  const payments = computed(() =>
    getPayments(isIos ? init.config.com_thread_pay_type_ios : init.config.com_thread_pay_type_other, isIos),
  )
  const units = computed(() =>
    unitsOf(pointUnit || init.config.com_thread_pay_score_name, tokenUnit || init.config.token_name),
  )
  const paymentName = (payType: number): string =>
    payType === 0 ? t('editor.pay.money') : capitalized(units.value[payType] ?? t('editor.pay.choosePayment'))

  // The amount as last fitted. One that wasn't edited is left alone: a stored 50000 stays, though
  // `fitAmount` would cut it to 9999, and an empty one stays empty for `objectionTo` to report.
  let shownAmount = form.amount
  function fitFigures(): void {
    trial.value = String(fitTrial(trial.value))
    if (form.amount !== shownAmount) form.amount = shownAmount = fitAmount(form.amount)
  }

  async function setPayFor(): Promise<void> {
    const entries = [t('editor.pay.contentPay'), t('editor.pay.filePay')]
    const choice = await choose({ title: t('editor.pay.payFor'), entries })
    if (choice !== undefined) form.contentPay = choice === 0
  }

  async function setPayment(): Promise<void> {
    const choice = await choose({ title: t('editor.pay.payment'), entries: payments.value.map(paymentName) })
    // The choice is a position in the offered list, not a pay type: with [2, 0], choice 0 gives 2.
    // No choice keeps the current type.
    form.payType = payments.value[choice ?? -1] ?? form.payType
  }

  const onSet = useAction(async () => {
    fitFigures()
    const objection = isPay.value ? objectionTo(form, payments.value) : undefined
    if (objection) return toast(objection)
    // 0 stands for no free trial, and `isFreeTrials` starts out off when it is read back.
    const contentRate = isFreeTrials.value ? Number(trial.value) : 0
    const unpaid = isPay.value ? {} : { contentPay: false, filePay: false, picturePay: false }
    // Only an unpaid form can still have -1 here, as `objectionTo` stops a paid one.
    const payType = Math.max(form.payType, 0)
    // `unpaid` is spread last so that its false flags win over those of the form.
    saveTipSettings({ ...form, payType, contentRate, ...unpaid }, units.value[payType] ?? '', isEdit)
    await historyBack()
  })

  // The attachments of a paid article are always paid.
  if (isArticle) Object.assign(form, { contentPay: form.contentPay || !isPay.value, filePay: true })

  useWayBack()
  onLoad(async () => {
    // The payments come from the site's configuration, so they are compared only after launch.
    await onLaunched
    if (!payments.value.includes(form.payType)) form.payType = payments.value[0] ?? -1
  })

  return {
    form,
    isArticle,
    hasPictures: type === 'weibo',
    isPay,
    isFreeTrials,
    trial,
    units,
    paymentName,
    fitFigures,
    setPayFor,
    setPayment,
    onSet,
  }
}
