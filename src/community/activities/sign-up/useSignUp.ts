import { computed, watch } from 'vue'
import { toast } from '@/kit/feedback'
import { useAction, useRecord } from '@/kit/state'
import { enroll, type EnrollForm, getEnrollForm } from '@/community/api/events'
import { openCashier, preloadCashier } from '@/community/cashier'
import { useUnsentRecord } from '@/community/ui/inputs/unsentForm'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { answersIn, cashierOrderOf, feeOf, formFault, readDraft } from './form'

/** `objection` tells why the fields can't be sent as they are, if so. */
export function useSignUp(id: string, objection: () => string | undefined) {
  const form = useRecord(() => getEnrollForm(id), { quiet: true })
  /** Stored, so that it is still there after a payment that was given up. */
  const { form: draft, clear } = useUnsentRecord(`signUp:${id}`, readDraft, { isPrivate: true })
  const isDeduction = computed({
    // The points may have been spent since the draft was made, or the fee dropped: there is no switch then to turn it off.
    get: () => draft.isDeduction && form.data?.event.price_type === 1 && form.data.deduction.is_allow,
    set: (isOn) => (draft.isDeduction = isOn),
  })

  const isSuccess = computed(() => form.data?.event.is_enroll ?? false)
  const formData = computed(() => answersIn(draft.answers, form.data?.formList ?? []))

  function setAnswer(field: string, answer: string): void {
    draft.answers = { ...formData.value, [field]: answer }
  }

  /** The member may be enrolled although the request failed: its response can get lost. */
  async function ignoreIfEnrolled(reason: unknown): Promise<undefined> {
    await form.reload()
    if (!isSuccess.value) throw reason
  }

  const submit = useAction(async (loaded: EnrollForm) => {
    const fault = formFault(loaded.formList, formData.value) ?? objection()
    if (fault) return toast(fault)
    const usesPoints = isDeduction.value
    const order = await enroll({
      event_id: id,
      answers: formData.value,
      isDeduction: usesPoints,
      ...feeOf(loaded, usesPoints),
    }).catch(ignoreIfEnrolled)
    if (order?.orderId)
      return () => openCashier(cashierOrderOf(loaded, order, usesPoints), { replacing: true })
    loaded.event.is_enroll = true
  })

  watch(isSuccess, clear)
  void preloadCashier()
  onMemberLoad(form.reload)

  return { form, formData, isDeduction, isSuccess, setAnswer, submit }
}
