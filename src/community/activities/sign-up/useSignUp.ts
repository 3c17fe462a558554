import { computed, ref } from 'vue'
import { asRecord, asText, parseJson } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { useAction, useRecord } from '@/kit/state'
import { enroll, type EnrollForm, getEnrollForm } from '@/community/api/events'
import { openCashier } from '@/community/cashier'
import { useUnsentText } from '@/community/ui/inputs/unsentText'
import { onMemberLoad } from '@/community/ui/login/memberPage'
import { myActivityCache } from '../store'
import { cashierOrderOf, type FormData, formFault } from './form'

export function useSignUp(id: string) {
  const form = useRecord(() => getEnrollForm(id))
  /** Stored, so that the answers are still there after a payment that was given up. */
  const draft = useUnsentText(`signUp:${id}`)
  const isDeduction = ref(false)
  const isSuccess = ref(false)

  const formData = computed<FormData>(() => {
    const stored = asRecord(parseJson(draft.value))
    return Object.fromEntries(form.data?.formList.map(({ field }) => [field, asText(stored[field])]) ?? [])
  })

  function setAnswer(field: string, answer: string): void {
    draft.value = JSON.stringify({ ...formData.value, [field]: answer })
  }

  const submit = useAction(async (loaded: EnrollForm) => {
    const fault = formFault(loaded.formList, formData.value)
    if (fault) return toast(fault)
    const usesPoints = isDeduction.value
    // Also after a lost response, the member may be enrolled.
    myActivityCache.value.myActivityList = undefined
    const order = await enroll(id, formData.value, usesPoints)
    if (order.orderId) return openCashier(cashierOrderOf(loaded, order, usesPoints), { replacing: true })
    draft.value = ''
    isSuccess.value = true
  })

  onMemberLoad(async () => {
    await form.reload()
    isSuccess.value = form.data?.event.is_enroll ?? false
    if (isSuccess.value) draft.value = ''
  })

  return { form, formData, isDeduction, isSuccess, setAnswer, submit }
}
